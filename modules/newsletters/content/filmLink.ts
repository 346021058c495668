/*
 * Writes a table with a linked still picture and a play sign in place of a film.
 */
import { placeholderPicture } from '~/shared/builder/writing/placeholderPicture'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { filmIdOf } from '~/shared/builder/films'

/** No mail shows a film: its picture leads there. */
export function filmLink(address: string, id = filmIdOf(address), thumbnail?: string): string {
  // An id leads to the YouTube page; an address without one is linked as it is.
  const href = id ? `https://www.youtube.com/watch?v=${encodeURIComponent(id)}` : address
  // A given thumbnail wins, then YouTube's still for the id, then a placeholder of 600 by 340.
  const still =
    thumbnail ??
    (id ? `https://img.youtube.com/vi/${encodeURIComponent(id)}/hqdefault.jpg` : placeholderPicture(600, 340))
  // The sign is 64px wide and high, so margins of -32px centre it on the point at 50%.
  return `<table role="presentation" class="mail-film" width="100%" cellpadding="0" cellspacing="0" border="0"><tbody><tr><td align="center" style="padding:16px 0"><a href="${escapeMarkup(href)}" target="_blank" rel="noopener" style="display:block;position:relative;text-decoration:none;line-height:0"><img src="${escapeMarkup(still)}" alt="Video" style="width:100%;max-width:100%;height:auto;display:block;border-radius:12px"><span style="position:absolute;top:50%;left:50%;width:64px;height:64px;margin:-32px 0 0 -32px;border-radius:50%;background:rgba(0,0,0,0.7);color:#ffffff;font-size:28px;line-height:64px;text-align:center">&#9654;</span></a></td></tr></tbody></table>`
}
