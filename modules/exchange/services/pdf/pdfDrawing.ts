import { type PDFContext, PDFDict, PDFName, type PDFOperator, type PDFRef } from '@cantoo/pdf-lib'
import type { DrawnOn } from '~/packages/core/pdf/emoji'

type Kind = 'Font' | 'XObject' | 'ExtGState' | 'Shading'

/** Reaches beyond every page: what is seen of a drawing is decided where it stands. */
const everywhere = [-20_000, -20_000, 20_000, 20_000]

/** What is drawn as one: a page, or a part of it that is mixed with what lies below. */
export function createPdfDrawing(context: PDFContext) {
  const operators: PDFOperator[] = []
  const resources = context.obj({})
  const names = new Map<string, PDFName>()

  /** The name by which this drawing calls something that the file holds. */
  function nameOf(kind: Kind, ref: PDFRef): PDFName {
    const key = `${kind} ${ref.tag}`
    const known = names.get(key)
    if (known) return known
    const name = PDFName.of(`${kind[0]}${names.size + 1}`)
    names.set(key, name)
    const shelf = resources.lookupMaybe(PDFName.of(kind), PDFDict) ?? context.obj({})
    resources.set(PDFName.of(kind), shelf)
    shelf.set(name, ref)
    return name
  }
  const add = (...more: PDFOperator[]) => {
    for (const operator of more) operators.push(operator)
  }
  const drawnOn: DrawnOn = {
    node: { newXObject: (_, ref) => nameOf('XObject', ref as PDFRef) },
    pushOperators: add,
  }
  return {
    add,
    nameOf,
    operators,
    resources,
    drawnOn,
    /** As a part of another one. */
    asPart: (colors = 'DeviceRGB') =>
      context.register(
        context.formXObject(operators, {
          BBox: everywhere,
          Resources: resources,
          Group: { S: 'Transparency', CS: colors, I: true },
        }),
      ),
  }
}

export type PdfDrawing = ReturnType<typeof createPdfDrawing>
