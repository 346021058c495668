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

/** Whether a browser shows all of it: a photo that breaks off is decoded as far as it goes. */
export async function isWholePicture(file: File): Promise<boolean> {
  // Drawings can be shown in no other way.
  if (file.type === 'image/svg+xml') return (await decodePicture(file)) !== undefined
  return createImageBitmap(file).then(
    (picture) => {
      picture.close()
      return true
    },
    () => false,
  )
}
