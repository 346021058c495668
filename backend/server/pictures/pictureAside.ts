import { workAside } from '~/backend/server/workAside'

export type PictureFormat = 'Tiff' | 'Heic' | 'Png' | 'Jpeg' | 'WebP'

export type PictureWork = {
  file: Uint8Array<ArrayBuffer>
  format: PictureFormat
  /** Leaves out an even backdrop. */
  isCutOut?: boolean
  /** Keeps the middle of this shape, width by height. */
  shape?: number
  /** Makes larger pictures smaller, in pixels. */
  longestSide?: number
  /** Makes a JPEG, which has a tenth of the size. */
  isPhoto?: boolean
}

/** What was made; or why there is nothing. */
export type MadePicture = { bytes: Uint8Array; width: number; height: number } | { problem: string }

/** Makes a PNG or JPEG in a thread of its own: a large or damaged picture can neither hold up the server nor end it. */
export const pictureAside = async (work: PictureWork): Promise<MadePicture> =>
  (await workAside<MadePicture>('pictureWorker', work, { longest: 60_000 })) ?? {
    problem: 'The image could not be read',
  }

const starts: [PictureFormat, RegExp][] = [
  ['Tiff', /^(49492a00|4d4d002a)/],
  // "ftyp", then "hei…", "hevc", "mif1" or "msf1".
  ['Heic', /^.{8}66747970(686569|68657663|6d696631|6d736631)/],
  ['Png', /^89504e47/],
  ['Jpeg', /^ffd8ff/],
  ['WebP', /^52494646.{8}57454250/],
]

/** What a file is by how it begins, whatever its name says. */
export function pictureFormatOf(file: Uint8Array): PictureFormat | undefined {
  const start = Buffer.from(file.subarray(0, 12)).toString('hex')
  return starts.find(([, pattern]) => pattern.test(start))?.[0]
}
