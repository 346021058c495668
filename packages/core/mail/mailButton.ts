import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** White or black, whichever can be read on a color. */
function inkOn(color: string): string {
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map((part) => Number.parseInt(part, 16))
  return red * 0.299 + green * 0.587 + blue * 0.114 > 150 ? '#111111' : '#ffffff'
}

type Button = { label: string; href: string; /** Of the company, as "#33483f". */ color?: string | null }

/** A link as mail programs show a button. */
export function mailButton({ label, href, color }: Button): string {
  const ground = color && /^#[\da-f]{6}$/i.test(color) ? color : '#1f2937'
  return `<a href="${escapeMarkup(href)}" style="display:inline-block;padding:10px 20px;border-radius:8px;background-color:${ground};color:${inkOn(ground)};font-weight:600;text-decoration:none">${escapeMarkup(label)}</a>`
}
