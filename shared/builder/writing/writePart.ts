import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { withoutSampleMarks } from '~/packages/core/markup/sampleMarks'
import type { PageEditor } from '~/shared/builder/pageEditor'
import { withMarksOf } from '~/shared/builder/samplesLeft'
import { placeholderPicture } from './placeholderPicture'

type Wish = { what: string; about: string }

/** Data addresses are long, and say nothing to whoever writes. */
const picture = 'PICTURE'
const asExample = (markup: string) => withoutSampleMarks(markup).replaceAll(/src="data:[^"]*"/g, `src="${picture}"`)

const places = { website: 'web page', newsletter: 'marketing email', document: 'business document' }

const instructionFor = (kind: PageEditor['kind'], examples: string[]) => {
  return `You write one part of a ${places[kind]} as HTML, with its texts.
Build it like these examples, from the same elements, classes and styles. No scripts, no style sheets. Pictures have the address ${picture}.
Write in the language of the description. Invent no prices, names, awards or figures. Answer only with the HTML.

${examples.map(asExample).join('\n\n')}`
}

/** The markup in an answer, which may stand between words about it. */
export function markupIn(answer: string): string {
  const [, fenced] = /```(?:html)?\s*([^]*?)```/.exec(answer) ?? []
  const [markup = ''] = /<[a-z][^]*>/i.exec(fenced ?? answer) ?? []
  return withoutSampleMarks(markup).replaceAll(`src="${picture}"`, `src="${placeholderPicture(800, 500)}"`)
}

/** A part of a page, written by AI as somebody described it. Fails where the answer holds none. */
export async function writePart(
  { kind, blocks }: Pick<PageEditor, 'kind' | 'blocks'>,
  { what, about }: Wish,
): Promise<string> {
  const examples = blocks.filter(({ group }) => group === 'sections').map(({ markup }) => markup())
  const { content } = await createAIGatewayClient().complete({
    feature: 'write-website-texts',
    messages: [
      { role: 'system', content: instructionFor(kind, examples) },
      { role: 'user', content: `${what}\n\n${about}` },
    ],
    max_tokens: 4000,
    isForCompany: true,
    temperature: 0.6,
  })
  const markup = markupIn(content)
  if (!markup) throw new Error('The answer holds no part of a page')
  return withMarksOf(examples.join(''), markup)
}
