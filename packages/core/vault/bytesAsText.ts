/** Bytes as base64 text, in pieces: a function takes only so many arguments. */
export function textOfBytes(bytes: ArrayBuffer | Uint8Array): string {
  const all = new Uint8Array(bytes)
  let letters = ''
  for (let start = 0; start < all.length; start += 8192) {
    letters += String.fromCharCode(...all.subarray(start, start + 8192))
  }
  return btoa(letters)
}

export const bytesOfText = (text: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
