/** Images that browsers show themselves. They have no idea of what photo programs and scanners write. The database reads it, too. */
export const shownImages = /^image\/(png|jpe?g|gif|webp|avif|svg\+xml|bmp|(x-|vnd\.microsoft\.)icon)$/

export const isShownImage = (type?: string | null): boolean => shownImages.test(type ?? '')
