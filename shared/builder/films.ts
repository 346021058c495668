const embedded = /^https:\/\/www\.youtube(?:-nocookie)?\.com\/embed\/[\w-]+(?:\?[\w=&-]*)?$/
const addresses = [
  /^(?:https?:)?(?:\/\/)?(?:www\.|m\.)?youtube(?:-nocookie)?\.com\/(?:watch\?(?:.*&)?v=|embed\/|shorts\/|live\/)([\w-]{6,})/i,
  /^(?:https?:)?(?:\/\/)?youtu\.be\/([\w-]{6,})/i,
]

/** Whether a frame shows a film of the known platform: every other page in a frame is left out. */
export const isFilmFrame = (address: unknown): boolean => typeof address === 'string' && embedded.test(address)

/** The film behind an address that somebody copied; nothing for films of one's own. */
export const filmIdOf = (address: string): string | undefined =>
  addresses.map((pattern) => pattern.exec(address.trim())?.[1]).find(Boolean)

export const filmFrameAddress = (id: string): string =>
  `https://www.youtube-nocookie.com/embed/${encodeURIComponent(id)}`
