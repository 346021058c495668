import { isItem, type MenuEntry, shownEntries } from './menuEntries'
import { MenuRow } from './MenuRow'
import { Sheet } from './Sheet'

type Props = { title: string; entries: MenuEntry[]; onClose: () => void }

const inPlace = (entry: MenuEntry): MenuEntry[] =>
  isItem(entry) && entry.entries ? [{ heading: entry.label }, ...entry.entries, 'line'] : [entry]

/** A menu where there is no mouse: rows in a sheet from below. What would open beside an entry stands below its name. */
export function MenuSheet({ title, entries, onClose }: Props) {
  return (
    <Sheet side="bottom" title={title} onClose={onClose}>
      <div className="py-1">
        {shownEntries(entries.flatMap(inPlace)).map((entry, index) =>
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
          ) : typeof entry === 'object' && 'heading' in entry ? (
            <h3 key={entry.heading} className="px-4 pt-3 pb-1 text-xs font-medium text-muted-foreground">
              {entry.heading}
            </h3>
          ) : (
            <hr key={index} className="my-1" />
          ),
        )}
      </div>
    </Sheet>
  )
}
