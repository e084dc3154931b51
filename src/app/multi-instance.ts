// The page that shows several instances side by side: multi.html?uuids=a,b,c. They share the browser's storage.
const uuids = /[?&]uuids=([^&]*)/i.exec(location.search)?.[1];

for (const uuid of uuids ? uuids.split(',') : []) {
  const frame = Object.assign(document.createElement('iframe'), { title: uuid, src: `./?uuid=${uuid}` });
  frame.style.cssText = 'float: left; width: 40%; height: 90vh; border: 0; overflow: hidden';
  document.body.append(frame);
}

export {};
