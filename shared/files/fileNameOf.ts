/** A name that people gave something, without the signs that file systems refuse. */
export const fileNameOf = (name: string, otherwise: string): string =>
  name.replace(/[\\/:*?"<>|\n]+/g, ' ').trim() || otherwise
