import { lexer, type Token, type Tokens } from 'marked'
import { Fragment, memo, type ReactNode } from 'react'
import { Link } from 'react-router'

/** Draws a link of its own kind; undefined leaves it to the usual rules. */
export type DrawLink = (href: string, words: ReactNode) => ReactNode | undefined

type Props = {
  text: string
  drawLink?: DrawLink
}

const link = 'text-primary-text underline underline-offset-2'

/** Links lead into the application or to the web; whatever else an address may do stays plain text. */
function usualLink(href: string, words: ReactNode): ReactNode {
  if (/^https?:\/\//i.test(href)) {
    return (
      <a href={href} target="_blank" rel="noopener noreferrer" className={link}>
        {words}
      </a>
    )
  }
  if (/^(mailto|tel):/i.test(href)) {
    return (
      <a href={href} rel="noopener noreferrer" className={link}>
        {words}
      </a>
    )
  }
  if (!/^\/(?![/\\])/.test(href)) return words
  return (
    <Link to={href} rel="noopener noreferrer" className={link}>
      {words}
    </Link>
  )
}

const headingTags = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const
const headings = [
  'text-xl font-bold',
  'text-lg font-bold',
  'text-base font-semibold',
  'text-sm font-semibold',
  'text-sm font-medium',
  'text-xs font-medium',
]

function drawList({ ordered, start, items }: Tokens.List, drawLink?: DrawLink): ReactNode {
  const rows = items.map((item, index) => <li key={index}>{drawAll(item.tokens, drawLink)}</li>)
  return ordered ? (
    <ol start={start || 1} className="list-decimal ps-5 marker:text-subtle-foreground [&>*+*]:mt-1">
      {rows}
    </ol>
  ) : (
    <ul className="list-disc ps-5 marker:text-subtle-foreground [&>*+*]:mt-1">{rows}</ul>
  )
}

const drawAll = (tokens: Token[] = [], drawLink?: DrawLink): ReactNode =>
  joinLists(tokens).map((token, index) => <Fragment key={index}>{draw(token, drawLink)}</Fragment>)

function draw(token: Token, drawLink?: DrawLink): ReactNode {
  const inner = () => drawAll('tokens' in token ? token.tokens : [], drawLink)
  switch (token.type) {
    case 'space':
    case 'def':
      return null
    case 'paragraph':
      return <p>{inner()}</p>
    case 'heading': {
      const { depth } = token as Tokens.Heading
      const Heading = headingTags[depth - 1] ?? 'h6'
      return <Heading className={headings[depth - 1]}>{inner()}</Heading>
    }
    case 'strong':
      return <strong className="font-semibold">{inner()}</strong>
    case 'em':
      return <em>{inner()}</em>
    case 'del':
      return <del>{inner()}</del>
    case 'codespan':
      return <code className="rounded-xs bg-muted px-1 py-0.5 font-mono text-[.92em]">{token.text}</code>
    case 'code':
      return <pre className="overflow-x-auto rounded-md bg-muted p-3 font-mono text-xs">{token.text}</pre>
    case 'blockquote':
      return <blockquote className="border-s-2 ps-3 text-muted-foreground [&>*+*]:mt-1">{inner()}</blockquote>
    case 'br':
      return <br />
    case 'hr':
      return <hr />
    case 'list':
      return drawList(token as Tokens.List, drawLink)
    case 'link':
      return drawLink?.(token.href, inner()) ?? usualLink(token.href, inner())
    case 'text':
      return token.tokens ? inner() : token.text
    case 'escape':
      return token.text
    default:
      return token.raw
  }
}

/** Items that follow each other are one list, whatever marks them; the first one decides whether it counts. */
function joinLists(tokens: Token[]): Token[] {
  const joined: Token[] = []
  for (const token of tokens) {
    const last = joined.at(-1)
    if (token.type !== 'list' || last?.type !== 'list') joined.push(token)
    else joined[joined.length - 1] = { ...last, raw: last.raw + token.raw, items: [...last.items, ...token.items] }
  }
  return joined
}

type BlockProps = { token: Token; drawLink?: DrawLink }

/** While a text is being written only its last block is drawn again. */
const Block = memo(
  ({ token, drawLink }: BlockProps) => draw(token, drawLink),
  (before, now) => before.token.raw === now.token.raw && before.drawLink === now.drawLink,
)

/** A text in Markdown, drawn without any markup of its own: what is written as HTML stays visible as text. */
export function MarkdownText({ text, drawLink }: Props) {
  const blocks = joinLists(lexer(text, { breaks: true }))
  return (
    <div dir="auto" className="wrap-break-word [&>*+*]:mt-2.5">
      {blocks.map((token, index) => (
        <Block key={index} token={token} drawLink={drawLink} />
      ))}
    </div>
  )
}
