import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { printDocument } from '~/shared/documents/printDocument'

export type PrintedCode = { title: string; text: string; address: string }

/** Prints codes to cut out, six on a page, each with what it leads to. */
export const printCodes = (name: string, codes: PrintedCode[]): Promise<boolean> =>
  printDocument(async () => {
    const { renderSVG } = await import('uqr')
    const cards = codes.map(({ title, text, address }) => {
      const code = `data:image/svg+xml;base64,${btoa(renderSVG(address, { border: 1 }))}`
      return `<div class="card"><p>${escapeMarkup(name)}</p><h2>${escapeMarkup(title)}</h2><img src="${code}" alt=""><p>${escapeMarkup(text)}</p></div>`
    })
    return `<!doctype html><html><head><title>${escapeMarkup(name)}</title><style>
@page { margin: 12mm }
body { margin: 0; font-family: system-ui, sans-serif; color: #000; display: grid; grid-template-columns: 1fr 1fr; gap: 6mm }
.card { break-inside: avoid; border: 1px dashed #bbb; border-radius: 4mm; padding: 6mm; text-align: center; height: 76mm; box-sizing: border-box }
h2 { margin: 1mm 0 2mm; font-size: 20pt } p { margin: 0; font-size: 10pt } img { width: 42mm; height: 42mm }
</style></head><body>${cards.join('')}</body></html>`
  })
