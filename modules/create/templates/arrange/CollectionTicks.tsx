import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { Checkbox } from '~/shared/ui/Checkbox'

type Props = {
  label?: string
  tree: TemplateCategory[]
  /** The collections that can be chosen. */
  open: ReadonlySet<string>
  chosen: ReadonlySet<string>
  onToggle: (id: string) => void
}

/** Whether a collection stands there or below. */
const holds = ({ id, below }: TemplateCategory, open: ReadonlySet<string>): boolean =>
  open.has(id) || below.some((one) => holds(one, open))

/** The tree of categories, in which collections are ticked. Those without templates are left out. */
export function CollectionTicks({ label, tree, open, chosen, onToggle }: Props) {
  return (
    <ul aria-label={label} className="grid gap-1.5">
      {tree
        .filter((place) => holds(place, open))
        .map(({ id, name, below }) => (
          <li key={id}>
            {open.has(id) ? (
              <Checkbox label={name} value={chosen.has(id)} onChange={() => onToggle(id)} />
            ) : (
              <span className="text-xs font-medium text-muted-foreground">{name}</span>
            )}
            {below.some((one) => holds(one, open)) && (
              <div className="ps-4 pt-1.5">
                <CollectionTicks {...{ tree: below, open, chosen, onToggle }} />
              </div>
            )}
          </li>
        ))}
    </ul>
  )
}
