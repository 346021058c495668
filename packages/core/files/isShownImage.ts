/** Whether browsers show an image of this type themselves. They have no idea of what photo programs and scanners write. */
export const isShownImage = (type?: string | null): boolean =>
  /^image\/(png|jpe?g|gif|webp|avif|svg\+xml|bmp|(x-|vnd\.microsoft\.)icon)$/.test(type ?? '')
