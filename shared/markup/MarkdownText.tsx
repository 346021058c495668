import { lexer, type Token, type Tokens } from 'marked'
import { Fragment, type ReactNode } from 'react'
import { Link } from 'react-router'

type Props = {
  text: string
  /** Draws a link of its own kind; undefined leaves it to the usual rules. */
  drawLink?: (href: string, words: ReactNode) => ReactNode | undefined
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

/** A text in Markdown, drawn without any markup of its own: what is written as HTML stays visible as text. */
export function MarkdownText({ text, drawLink }: Props) {
  const draw = (tokens: Token[] = []): ReactNode =>
    tokens.map((token, index) => <Fragment key={index}>{one(token)}</Fragment>)

  const list = ({ ordered, start, items }: Tokens.List) => {
    const rows = items.map((item, index) => <li key={index}>{draw(item.tokens)}</li>)
    return ordered ? (
      <ol start={start || 1} className="list-decimal ps-5 marker:text-subtle-foreground [&>*+*]:mt-1">
        {rows}
      </ol>
    ) : (
      <ul className="list-disc ps-5 marker:text-subtle-foreground [&>*+*]:mt-1">{rows}</ul>
    )
  }

  const one = (token: Token): ReactNode => {
    switch (token.type) {
      case 'space':
      case 'def':
        return null
      case 'paragraph':
        return <p>{draw(token.tokens)}</p>
      case 'heading':
        return <p className="font-semibold">{draw(token.tokens)}</p>
      case 'strong':
        return <strong className="font-semibold">{draw(token.tokens)}</strong>
      case 'em':
        return <em>{draw(token.tokens)}</em>
      case 'del':
        return <del>{draw(token.tokens)}</del>
      case 'codespan':
        return <code className="rounded-xs bg-muted px-1 py-0.5 font-mono text-[.92em]">{token.text}</code>
      case 'code':
        return <pre className="overflow-x-auto rounded-md bg-muted p-3 font-mono text-xs">{token.text}</pre>
      case 'blockquote':
        return <blockquote className="border-s-2 ps-3 text-muted-foreground">{draw(token.tokens)}</blockquote>
      case 'br':
        return <br />
      case 'hr':
        return <hr />
      case 'list':
        return list(token as Tokens.List)
      case 'link': {
        const words = draw(token.tokens)
        return drawLink?.(token.href, words) ?? usualLink(token.href, words)
      }
      case 'text':
        return token.tokens ? draw(token.tokens) : token.text
      case 'escape':
        return token.text
      default:
        return token.raw
    }
  }
  return <div className="wrap-break-word [&>*+*]:mt-2.5">{draw(lexer(text))}</div>
}
