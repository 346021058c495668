import { useMemo } from 'react'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { alignTabs } from '~/shared/writing/document/alignTabs'
import { withSides } from '~/shared/writing/document/blockSides'
import { documentContentToHtml } from './documentContent'
import { drawEquation } from '~/shared/writing/document/equations'
import { textRules } from '~/shared/writing/document/textStyles'

const drawEquations = (text: HTMLElement | null) => {
  for (const equation of text?.querySelectorAll<HTMLElement>('[data-latex]') ?? []) drawEquation(equation)
}

/** Reaches over the blocks beside it, and would be cut off at its own edge. */
const reaching =
  "[data-type='text-box'], [data-type='cover-page'], :has([data-image-wrapper]:not([data-wrap='inline']))"

/** The text of a document to be read, without anything of the editor. A long one is drawn where somebody looks. */
export function DocumentReader({ content }: { content: string }) {
  const html = useMemo(() => withSides(alignTabs(cleanHtml(documentContentToHtml(content).html))), [content])
  return (
    <>
      <style href="document-fonts" precedence="default">
        {fontImport(documentFonts)}
      </style>
      <style href="document-text" precedence="default">
        {`${textRules('.document-text')}
.document-text > section > :not(${reaching}) { content-visibility: auto; contain-intrinsic-block-size: auto 5em }
.document-text [data-type='cover-page'] { margin-bottom: 48px }
.document-text table { display: block; max-width: 100%; overflow-x: auto }
@media (width < 48rem) { .document-text { font-size: 16px; line-height: 26px } }`}
      </style>
      {/* oxlint-disable-next-line react/no-danger -- cleaned above */}
      <article ref={drawEquations} className="document-text" dangerouslySetInnerHTML={{ __html: html }} />
    </>
  )
}
