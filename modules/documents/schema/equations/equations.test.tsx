import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { equationProblem, withDrawnEquations } from '~/shared/writing/document/equations'

it('keeps the source of an equation, draws it where there is no editor, and says what is wrong with half of one', async () => {
  const equation = '<span class="equation-node" data-latex="\\frac{a}{b}" data-display="block">\\frac{a}{b}</span>'
  const editor = openText(`<p>So ${equation}</p>`, { element: document.createElement('div') })
  const stored = writeText(editor.state.doc)
  editor.destroy()
  expect(stored).toContain(equation)
  expect(await withDrawnEquations(stored)).toMatch(/<math[^>]*display="block".*<mfrac>/)
  expect(await equationProblem('\\frac{a}{b')).toContain("expected '}'")
  expect(await equationProblem('\\frac{a}{b}')).toBeUndefined()
})
