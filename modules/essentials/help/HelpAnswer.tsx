/*
 * Renders an answer as Markdown and turns links of the form help:id into buttons that call
 * onGuide.
 */
import { MarkdownText } from '~/shared/markup/MarkdownText'

type Props = { text: string; onGuide: (articleId: string) => void }

/** An answer; the names of help articles in it open them. */
export function HelpAnswer({ text, onGuide }: Props) {
  return (
    <MarkdownText
      text={text}
      drawLink={(href, words) => {
        // "help:add-employee" gives the id "add-employee". Any other href does not match, and the
        // empty array then leaves articleId undefined instead of failing on null.
        const [, articleId] = /^help:([\w-]+)$/.exec(href) ?? []
        if (!articleId) return undefined
        return (
          <button
            type="button"
            onClick={() => onGuide(articleId)}
            className="text-start text-primary-text underline underline-offset-2"
          >
            {words}
          </button>
        )
      }}
    />
  )
}
