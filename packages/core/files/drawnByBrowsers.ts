/** Kinds of pictures that every browser draws. Of others, such as layered files, one shows a preview or none. */
export const drawnByBrowsers = /^image\/(png|jpe?g|gif|webp|avif|bmp|svg\+xml)$/
