/*
 * Draws the picture tiles of a form and turns taps into calls on the items behind them. An item
 * holds the picture and its `uploading` flag, while a tile only decides which way of picking to
 * start: the phone's own picker, or a hidden file input in a browser. The row lays out one tile
 * for each item and hides those not yet needed.
 */
import { ImagePlus, X } from 'lucide-preact';
import { useRef } from 'preact/hooks';
import { FNative } from '#core/native/native.ts';
import { Tap } from '../kit/button.tsx';
import { Picture } from '../kit/picture.tsx';
import { Spinner } from '../kit/status.tsx';
import css from './photo-tiles.module.css';
import type { UIAddPhoto, UIAddPhotoItem } from './photos.ts';

interface TileProps {
  width?: number;
  height?: number;
  label?: string;
  name?: string;
}

export function PhotoTile({
  of: item,
  width = 160,
  height = width,
  label = '添加图片',
  name,
}: TileProps & { of: UIAddPhotoItem }) {
  const chooser = useRef<HTMLInputElement>(null);
  const { photoData, uploading } = item;
  // On a phone a tap opens the picker even over a picture, which the new pick then replaces. In a
  // browser a tap on a filled tile empties it, and only the next tap opens the file dialog.
  const tap = () => {
    if (FNative.isMobile) item.nativeSelect();
    else if (photoData) item.reset();
    else chooser.current?.click();
  };
  const choose = (input: HTMLInputElement) => {
    item.readFile(input.files?.[0]);
    // So that the same file can be chosen again.
    input.value = '';
  };
  // Below a width of 140 the caption is left out: the default 160 shows it, 120 shows the icon
  // alone. The `Tap` gets the label in either case.
  const empty = uploading ? (
    <Spinner />
  ) : (
    <>
      <ImagePlus size={44} strokeWidth={1.6} aria-hidden />
      {width >= 140 && label}
    </>
  );
  return (
    <div class={css.tile} style={{ width: `${width}px`, height: `${height}px` }} data-name={name}>
      <Tap
        class={photoData ? css.filled : css.empty}
        label={photoData ? '已选图片' : label}
        disabled={uploading}
        onTap={tap}
      >
        {photoData ? <Picture class={css.filled} src={photoData.b64Data || photoData.url} /> : empty}
      </Tap>
      {photoData && (
        <Tap name="btn_remove" class={css.remove} label="删除图片" onTap={() => item.reset()}>
          <X size={36} aria-hidden />
        </Tap>
      )}
      {!FNative.isMobile && (
        <input
          ref={chooser}
          type="file"
          name="hi_file"
          accept="image/jpg,image/jpeg,image/png"
          hidden
          onChange={(event) => choose(event.currentTarget)}
        />
      )}
    </div>
  );
}

/** Tiles keep their places: one that is emptied in the middle becomes the tile that adds. */
export function PhotoRow({ of: row, name, ...tile }: TileProps & { of: UIAddPhoto }) {
  // With three items and only the first filled, the first two show and the third is hidden but
  // still takes its space.
  const visible = row.visibleItems;
  return (
    <div class={css.row} data-name={name}>
      {row.items.map((item, place) => (
        <div key={place} style={{ visibility: visible.includes(item) ? undefined : 'hidden' }}>
          <PhotoTile of={item} {...tile} />
        </div>
      ))}
    </div>
  );
}
