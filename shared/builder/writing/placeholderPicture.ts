/** Whether nobody has chosen a picture there. */
export const isPlaceholderPicture = (address: string): boolean =>
  address.startsWith('data:image/svg+xml,') && address.slice(0, 400).includes('fill%3D%22%23dcdfe4%22')

/** Stands where a picture is still to come, in the shape that it will have. */
export const placeholderPicture = (width: number, height: number): string =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}"><rect width="100%" height="100%" fill="#dcdfe4"/><path d="M0 ${height * 0.8}L${width * 0.3} ${height * 0.5}L${width * 0.5} ${height * 0.7}L${width * 0.7} ${height * 0.42}L${width} ${height * 0.75}V${height}H0z" fill="#c3c8d0"/><circle cx="${width * 0.25}" cy="${height * 0.28}" r="${Math.min(width, height) * 0.07}" fill="#c3c8d0"/></svg>`,
  )}`
