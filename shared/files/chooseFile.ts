/** Asks for a file of this device. Nothing happens where none is chosen. */
export function chooseFile(accept: string, onFile: (file: File) => void): void {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept })
  input.addEventListener('change', () => input.files?.[0] && onFile(input.files[0]))
  input.click()
}
