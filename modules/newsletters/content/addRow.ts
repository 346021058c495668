import type { Editor } from 'grapesjs'
import { addPart } from '~/shared/builder/parts/addPart'

/** A mail is a row of tables: something new stands below the row in which one is. */
export function addRow(builder: Editor, markup: string): void {
  const page = builder.getWrapper()
  if (!page) return
  let row = builder.getSelected()
  while (row && !row.is('wrapper') && !row.parent()?.is('wrapper')) row = row.parent()
  const at = row && !row.is('wrapper') ? row.index() + 1 : page.components().length
  addPart(builder, markup, { parent: page, at })
}
