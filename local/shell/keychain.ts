const STORE = 'items';

function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

const opening = indexedDB.open('phone-keychain');
opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
const database = settled(opening);

async function items(): Promise<IDBObjectStore> {
  return (await database).transaction(STORE, 'readwrite').objectStore(STORE);
}

/** The iOS item store. Like the real one, it is out of reach of the app's own storage. */
export const keychain = {
  get: async (key: string): Promise<string> => String((await settled((await items()).get(key))) ?? ''),
  set: async (key: string, value: string) => settled((await items()).put(value, key)),
};
