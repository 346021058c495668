const embedded = /^https:\/\/www\.youtube(?:-nocookie)?\.com\/embed\/[\w-]+(?:\?[\w=&-]*)?$/
const addresses = [
  /^(?:https?:)?(?:\/\/)?(?:www\.|m\.)?youtube(?:-nocookie)?\.com\/(?:watch\?(?:.*&)?v=|embed\/|shorts\/|live\/|v\/)([\w-]{6,})/i,
  /^(?:https?:)?(?:\/\/)?youtu\.be\/([\w-]{6,})/i,
]

/** Whether a frame shows a film of the known platform: every other page in a frame is left out. */
export const isFilmFrame = (address: unknown): boolean => typeof address === 'string' && embedded.test(address)

/** The film behind an address that somebody copied; nothing for films of one's own. */
export const filmIdOf = (address: string): string | undefined =>
  addresses.map((pattern) => pattern.exec(address.trim())?.[1]).find(Boolean)

export const filmFrameAddress = (id: string): string =>
  `https://www.youtube-nocookie.com/embed/${encodeURIComponent(id)}`

const frames = /<iframe\b[^>]*\bsrc="([^"]+)"[^>]*>\s*<\/iframe>/gi

/** Films in frames need programs, which do not run where strangers read a page: their picture leads to them there. */
export const withStills = (markup: string): string =>
  markup.replace(frames, (frame, address: string) => {
    const id = filmIdOf(address)
    if (!id) return frame
    const film = encodeURIComponent(id)
    return `<a href="https://www.youtube.com/watch?v=${film}" target="_blank" rel="noopener" style="position:absolute;inset:0;display:flex;align-items:center;justify-content:center;background:#1d2433 center/cover url(https://img.youtube.com/vi/${film}/hqdefault.jpg);border-radius:8px"><span style="width:64px;height:64px;border-radius:50%;background:rgba(0,0,0,0.7);color:#fff;font-size:28px;line-height:64px;text-align:center">&#9654;</span></a>`
  })
