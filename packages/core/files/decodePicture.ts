/** Reads a picture file as the browser shows it; undefined where it cannot. */
export async function decodePicture(file: File): Promise<HTMLImageElement | undefined> {
  const picture = new Image()
  const address = URL.createObjectURL(file)
  try {
    picture.src = address
    await picture.decode()
    return picture
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(address)
  }
}
