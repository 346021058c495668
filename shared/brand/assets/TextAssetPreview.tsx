import { blocksOf, type TextBlock } from '~/packages/core/brand/savedText'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { classes } from '~/shared/ui/classes'
import { snippetText } from './snippetText'

/** The first lines of a saved text, with the looks of their words. */
export function TextAssetPreview({ data }: { data: Json }) {
  const written = blocksOf(jsonObject(data).content)
  const lines = snippetText({ data }).split('\n')
  const blocks: TextBlock[] = written.length > 0 ? written : lines.map((text) => ({ children: [{ text }] }))
  return blocks.slice(0, 3).map(({ children }, place) => (
    <span key={place} className="block truncate">
      {children.some(({ text }) => text)
        ? children.map(({ text, bold, italic, link }, at) => (
            <span
              key={at}
              className={classes(
                bold && 'font-semibold text-foreground',
                italic && 'italic',
                link && 'text-primary-text underline',
              )}
            >
              {text}
            </span>
          ))
        : '\u00A0'}
    </span>
  ))
}
