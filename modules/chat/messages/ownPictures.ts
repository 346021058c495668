const pictures = new Map<string, string>()

/** Pictures and films that this page has sent itself, by the keys of their files: they show before they have arrived. */
export const ownPicture = (key: string): string | undefined => pictures.get(key)

export function keepOwnPicture(key: string, file: File): void {
  if (/^(image|video|audio)\//.test(file.type)) pictures.set(key, URL.createObjectURL(file))
}
