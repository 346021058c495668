const longestSide = 1200

/** A drawn logo as a picture, for mails and PDF files, which show no drawings. Any other file, and one that no browser can draw, stays. */
export async function logoAsPixels(file: File): Promise<File> {
  if (file.type !== 'image/svg+xml') return file
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const [wide, high] = [image.naturalWidth || longestSide, image.naturalHeight || longestSide]
    const scale = longestSide / Math.max(wide, high)
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(wide * scale))
    canvas.height = Math.max(1, Math.round(high * scale))
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
    return picture ? new File([picture], file.name.replace(/(\.svg)?$/i, '.png'), { type: picture.type }) : file
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(image.src)
  }
}
