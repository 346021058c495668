import { PagePreviewFrame } from '~/shared/builder/PagePreviewFrame'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'

type Props = {
  name: string
  /** Below its name. */
  note?: string
  html: string
  css?: string
  isComing: boolean
  onChoose: () => void
  entries?: MenuEntry[]
}

/** A newsletter to begin with, as it looks. */
export function MailTemplateTile({ name, note, html, css = '', isComing, onChoose, entries = [] }: Props) {
  return (
    <li className="group/tile relative">
      <button
        type="button"
        aria-busy={isComing}
        onClick={onChoose}
        className="group grid w-full gap-1 text-start text-xs aria-busy:animate-skeleton"
      >
        <span
          dir="ltr"
          className="relative block aspect-6/7 overflow-hidden rounded-md border bg-white group-hover:border-primary"
        >
          <PagePreviewFrame
            html={html}
            css={css}
            className="pointer-events-none absolute start-0 top-0 h-[700px] w-[600px] origin-top-left scale-20"
          />
        </span>
        <span className="wrap-anywhere">{name}</span>
        {note && <span className="text-muted-foreground">{note}</span>}
      </button>
      {entries.length > 0 && (
        <span className="absolute end-1 top-1 rounded-md bg-card shadow-xs group-focus-within/tile:opacity-100 group-hover/tile:opacity-100 pointer-fine:opacity-0">
          <MoreMenu size="xs" name={name} entries={entries} />
        </span>
      )}
    </li>
  )
}
