/** A name that people gave something, without the signs that file systems refuse. */
export const fileNameOf = (name: string, otherwise: string): string =>
  name.replace(/[\\/:*?"<>|\s]+/g, ' ').trim() || otherwise

/** The same for programs that want no blanks or dots in it: "Sommer-Fest-2024-". Letters of every script stay. */
export const plainFileName = (name: string): string => name.replace(/[^\p{L}\p{M}\p{N}]/gu, '-')
