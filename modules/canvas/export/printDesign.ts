import { printedPicture, printPage } from '~/shared/files/printPage'
import type { StoredProject } from '~/shared/nav/feature'
import { drawDesign } from './downloadDesign'

/** Prints a design as it is stored now, each page on a sheet of its size; false where it is no longer there. */
export async function printDesign({ id }: Pick<StoredProject, 'id'>): Promise<boolean> {
  const design = await drawDesign(id, 'paper')
  const [first] = design?.drawn ?? []
  if (!design || !first) return false
  const rules = `@page { size: ${first.width}px ${first.height}px; margin: 0 } body { margin: 0 }
    img { display: block; width: 100vw; max-height: 100vh; object-fit: contain; break-after: page }
    img:last-child { break-after: auto }`
  return printPage(design.name, rules, (paper) =>
    Promise.all(design.drawn.map(({ picture }) => printedPicture(new Blob([picture], { type: 'image/jpeg' }), paper))),
  )
}
