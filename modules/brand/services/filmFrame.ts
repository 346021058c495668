import { filmFrameAddress, filmIdOf } from '~/shared/builder/films'

/** The frame in which a film of a known platform plays; nothing for other addresses. */
export function frameOfFilm(address: string): string | undefined {
  const id = filmIdOf(address)
  const other = /^https?:\/\/(?:www\.|player\.)?vimeo\.com\/(?:video\/)?(\d+)/i.exec(address.trim())?.[1]
  return id ? filmFrameAddress(id) : other && `https://player.vimeo.com/video/${other}`
}
