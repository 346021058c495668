type MakeParts = (paper: Document) => Promise<HTMLElement[]>

/** Prints a page of its own that nobody sees; false where there is nothing to print. */
export async function printPage(title: string, rules: string, make: MakeParts): Promise<boolean> {
  const frame = document.createElement('iframe')
  frame.hidden = true
  document.body.append(frame)
  const { contentDocument: paper, contentWindow: view } = frame
  try {
    if (!paper || !view) return false
    const parts = await make(paper)
    if (parts.length === 0) return false
    const style = paper.createElement('style')
    style.textContent = rules
    paper.head.append(style)
    paper.title = title
    paper.body.append(...parts)
    // A hidden frame prints nothing.
    frame.hidden = false
    Object.assign(frame.style, { position: 'fixed', width: '0', height: '0', border: '0' })
    view.print()
    return true
  } finally {
    // Some browsers go on before the printer has everything.
    setTimeout(() => frame.remove(), 60_000)
  }
}

/** A picture that is there before the printer asks for it. */
export async function printedPicture(picture: Blob, paper: Document): Promise<HTMLImageElement> {
  const image = paper.createElement('img')
  image.src = URL.createObjectURL(picture)
  await image.decode().finally(() => URL.revokeObjectURL(image.src))
  return image
}
