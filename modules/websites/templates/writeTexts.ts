import * as v from 'valibot'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'

const system = `You write the texts of a small company's website. You get JSON with what the company does, the kind of page and its present texts.
Answer only with JSON {"texts": [...]}: as many texts as you got, in the same order, each in its place and about as long as the one before.
Write plainly and warmly, in the language of the description. Invent no prices, names, awards or figures. Leave prices and links as they are.`

const answer = v.object({ texts: v.array(v.string()) })
const most = 60

function textNodesOf(page: Document): Text[] {
  const walker = page.createTreeWalker(page.body, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (walker.nextNode()) {
    const node = walker.currentNode as Text
    const isOfSite = node.parentElement?.closest('header, footer, [data-products], style')
    if (!isOfSite && /\p{L}{2}/u.test(node.data) && !node.data.includes('{{')) found.push(node)
  }
  return found.slice(0, most)
}

type Wish = { about: string; company: string; pageType: string; prompt?: string | null; model?: string | null }

/**
 * Puts words about a company in the place of those that a template has. Undefined where no AI provider is connected, and where its
 * answer does not fit: the template then keeps its own.
 */
export async function writeTexts(
  html: string,
  { about, company, pageType, prompt, model }: Wish,
): Promise<string | undefined> {
  const page = new DOMParser().parseFromString(html, 'text/html')
  const nodes = textNodesOf(page)
  if (nodes.length === 0) return html
  const texts = nodes.map(({ data }) => data.trim())
  const asked = createAIGatewayClient().complete({
    feature: 'write-website-texts',
    messages: [
      { role: 'system', content: prompt ? `${prompt}\n${system}` : system },
      { role: 'user', content: JSON.stringify({ company, about, page: pageType, texts }) },
    ],
    ...(model && { model }),
    max_tokens: 3000,
    isForCompany: true,
    temperature: 0.6,
  })
  const answered = await unlessNoProvider(asked)
  if (!answered) return undefined
  const { success, output } = v.safeParse(
    v.pipe(v.string(), v.parseJson(), answer),
    /\{[^]*\}/.exec(answered.content)?.[0],
  )
  if (!success || output.texts.length !== texts.length) return undefined
  nodes.forEach((node, at) => (node.data = output.texts[at] || node.data))
  return page.body.innerHTML
}
