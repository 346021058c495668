/*
 * Offers fixed picture sizes, judges whether a source can fill one, and turns a size and a look
 * into a download preset. The file name is built from the size's id, so ids have to differ for the
 * names to differ.
 */
import { text, type Text } from '~/packages/core/text'
import { resizedName, type DownloadPreset } from './downloads'

export type SizePreset = { id: string; name: Text; width: number; height: number }

export const sizePresets: SizePreset[] = [
  { id: 'wide', name: text('files:size.wide', 'Screen'), width: 1920, height: 1080 },
  { id: 'square', name: text('files:size.square', 'Square'), width: 1080, height: 1080 },
  { id: 'story', name: text('files:size.story', 'Story'), width: 1080, height: 1920 },
  { id: 'web', name: text('files:size.web', 'Web page'), width: 1200, height: 800 },
  { id: 'small', name: text('files:size.small', 'Small'), width: 600, height: 400 },
]

type Size = { width?: number; height?: number }
export type Availability = { isAvailable: boolean; upscalePct?: number }

const mostUpscaling = 1.5

/** Whether a picture has enough pixels for a size, and by how much it would be stretched. */
export function availabilityOf({ width, height }: Pick<SizePreset, 'width' | 'height'>, source: Size): Availability {
  // Unknown or zero dimensions pass as available, since no factor can be worked out from them.
  if (!source.width || !source.height || (width <= source.width && height <= source.height))
    return { isAvailable: true }
  // The side that needs more stretching decides: 1920 × 1080 from 1600 × 1200 gives 1.2, available
  // at 20 percent; from 1080 × 1080 it gives 1.78, refused at 78.
  const factor = Math.max(width / source.width, height / source.height)
  return { isAvailable: factor <= mostUpscaling, upscalePct: Math.round((factor - 1) * 100) }
}

/** A file in a named size. */
export const inSize = (
  name: string,
  { id, width, height }: SizePreset,
  look: Pick<DownloadPreset, 'fit' | 'format' | 'quality'>,
): DownloadPreset => ({ ...look, width, height, filename: resizedName(name, id, look.format) })
