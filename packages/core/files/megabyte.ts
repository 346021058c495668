/** In bytes, as buckets count them. */
export const megabyte = 1024 ** 2
