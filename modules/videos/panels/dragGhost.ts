/** A card that follows the pointer while a file is dragged, with its picture and its name. */
function createDragGhost(name: string, picture?: string): HTMLElement {
  const card = document.createElement('div')
  card.className =
    'pointer-events-none fixed -top-[9999px] -left-[9999px] w-40 overflow-hidden rounded-md border bg-card shadow-lg'
  const well = document.createElement('div')
  well.className = 'flex h-[90px] items-center justify-center bg-muted bg-cover bg-center text-muted-foreground'
  if (picture) well.style.backgroundImage = `url("${picture}")`
  else well.textContent = '▶'
  const words = document.createElement('div')
  words.className = 'truncate px-2 py-1 text-[11px]'
  words.textContent = name
  card.append(well, words)
  return card
}

export function showDragGhost({ dataTransfer }: { dataTransfer: DataTransfer }, name: string, picture?: string): void {
  const card = createDragGhost(name, picture)
  document.body.append(card)
  dataTransfer.setDragImage(card, 80, 45)
  // The browser has taken its picture by then.
  setTimeout(() => card.remove())
}
