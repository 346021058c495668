/** What the files of a class may be. By their endings, as not every system knows the type of each. */
export const fileClasses: Record<string, { endings: string[]; types: RegExp; accept: string }> = {
  image: {
    endings: ['jpg', 'jpeg', 'png', 'webp'],
    types: /^image\/(jpe?g|png|webp)$/,
    accept: 'image/jpeg,image/png,image/webp',
  },
  logo: { endings: ['svg', 'png', 'jpg', 'jpeg', 'webp', 'gif', 'avif'], types: /^image\//, accept: 'image/*' },
  element: { endings: ['svg', 'png', 'jpg', 'jpeg', 'webp', 'gif', 'avif'], types: /^image\//, accept: 'image/*' },
  video: { endings: ['mp4', 'mov', 'webm', 'm4v'], types: /^video\//, accept: 'video/*' },
  font: {
    endings: ['ttf', 'otf', 'woff', 'woff2'],
    types: /^(font\/|application\/(x-)?font)/,
    accept: '.ttf,.otf,.woff,.woff2',
  },
  audio: { endings: ['mp3', 'wav', 'm4a', 'ogg', 'aac', 'flac'], types: /^audio\//, accept: 'audio/*' },
  motion_graphic: {
    endings: ['gif', 'json', 'lottie', 'mp4', 'webm', 'mov'],
    types: /^(video\/.+|image\/gif|application\/json)$/,
    accept: 'video/*,image/gif,application/json,.lottie',
  },
}

export const extensionOf = (name: string): string => name.split('.').at(-1)!.toLowerCase()

/** Whether a file can be kept as a picture, a logo, a film and so on. */
export function isFileAcceptedForClass({ name, type }: Pick<File, 'name' | 'type'>, assetClass: string): boolean {
  const rules = fileClasses[assetClass]
  return rules !== undefined && (rules.endings.includes(extensionOf(name)) || rules.types.test(type.toLowerCase()))
}

/** "JPG, JPEG, PNG, WEBP" */
export const formatsOf = (assetClass: string): string =>
  fileClasses[assetClass]?.endings.map((ending) => ending.toUpperCase()).join(comma()) ?? ''
import { comma } from '~/packages/core/languages/comma'
