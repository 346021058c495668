/** A text as if everything that is suggested in it were accepted. */
export function acceptSuggestions(html: string): string {
  if (!html.includes('data-suggestion-')) return html
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const deleted of body.querySelectorAll('[data-suggestion-delete]')) {
    const line = deleted.closest('p, h1, h2, h3, h4, pre')
    deleted.remove()
    // A line of which nothing stays goes as well, and so does an item with it.
    for (let empty = line; empty && !empty.textContent?.trim() && !empty.querySelector('img, [data-type]');) {
      const holder: Element | null = empty.parentElement
      if (!holder || !/^(li|ul|ol|blockquote|section)$/.test(holder.localName)) break
      if (holder.localName === 'section' && holder.childElementCount === 1) break
      empty.remove()
      empty = holder
    }
  }
  for (const inserted of body.querySelectorAll('[data-suggestion-insert]')) inserted.replaceWith(...inserted.childNodes)
  return body.innerHTML
}
