import { withForeignPictures } from '~/shared/ui/acceptedFiles'
import { takeShown } from '~/shared/ui/takeShown'

function ask(accept: string, multiple: boolean, onFiles: (files: File[]) => void, camera?: string): void {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: withForeignPictures(accept), multiple })
  if (camera) input.setAttribute('capture', camera)
  input.addEventListener('change', () => input.files?.length && takeShown([...input.files], accept, onFiles))
  input.click()
}

/** Asks for a file of this device. Nothing happens where none is chosen. */
export const chooseFile = (accept: string, onFile: (file: File) => void): void =>
  ask(accept, false, ([file]) => file && onFile(file))

/** Asks for any number of files. */
export const chooseFiles = (accept: string, onFiles: (files: File[]) => void): void => ask(accept, true, onFiles)

/** Opens the camera of a phone. */
export const takePhoto = (onFiles: (files: File[]) => void): void => ask('image/*', false, onFiles, 'environment')
