import { isItem, type MenuEntry, shownEntries } from './menuEntries'
import { MenuRow } from './MenuRow'
import { Sheet } from './Sheet'

type Props = { title: string; entries: MenuEntry[]; onClose: () => void }

/** A menu where there is no mouse: rows in a sheet from below. What would open beside an entry stands in its place. */
export function MenuSheet({ title, entries, onClose }: Props) {
  const flat = entries.flatMap((entry) => (isItem(entry) ? (entry.entries ?? entry) : entry))
  return (
    <Sheet side="bottom" title={title} onClose={onClose}>
      <div className="py-1">
        {shownEntries(flat).map((entry, index) =>
          isItem(entry) ? (
            <MenuRow
              key={entry.label}
              icon={entry.icon}
              label={entry.label}
              disabled={entry.disabled}
              variant={entry.danger ? 'destructive' : 'default'}
              onClick={() => {
                onClose()
                entry.onSelect?.()
              }}
            />
          ) : (
            <hr key={index} className="my-1" />
          ),
        )}
      </div>
    </Sheet>
  )
}
