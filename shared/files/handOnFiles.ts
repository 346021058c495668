import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { saveFiles } from './saveFiles'

/** On a phone a file goes on to another application. The phone application does it by itself. */
export const canHandOn = (): boolean =>
  !isNativeShell() && 'share' in navigator && matchMedia('(pointer: coarse)').matches

/** Opens the phone's list of applications; where it does not take these files, or no longer opens, they are saved. */
export async function handOnFiles(files: { name: string; file: Blob }[]): Promise<boolean> {
  const shared = files.map(({ name, file }) => new File([file], name, { type: file.type }))
  if (!canHandOn() || shared.length === 0 || !navigator.canShare?.({ files: shared })) return saveFiles(files)
  try {
    await navigator.share({ files: shared })
  } catch (error) {
    // Whoever closes the list wanted nothing.
    if (error instanceof DOMException && error.name === 'AbortError') return true
    return saveFiles(files)
  }
  return true
}
