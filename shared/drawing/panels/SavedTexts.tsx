import { carry } from './carrying'
import { type TextSource, useEditorAdapter } from './editorAdapter'

export type SavedText = { key: string; name: string; words: string; source: TextSource }

/** Texts to be put on the page, where they go on following their source. */
export function SavedTexts({ texts }: { texts: SavedText[] }) {
  const adapter = useEditorAdapter()
  return (
    <ul className="grid gap-1.5">
      {texts.map(({ key, name, words, source }) => (
        <li key={key}>
          <button
            type="button"
            draggable
            onDragStart={(event) => carry(event, (place) => adapter.addText(words, { source, place }))}
            onClick={() => adapter.addText(words, { source })}
            className="grid w-full gap-0.5 rounded-md border bg-card px-3 py-2 text-start hover:bg-hover"
          >
            <span className="truncate text-xs text-muted-foreground">{name}</span>
            <span className="line-clamp-3 text-sm whitespace-pre-line">{words}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}
