import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type Props = {
  icon: LucideIcon
  title: string
  ids: string[]
  names: ReadonlyMap<string, string>
  tone: Tone
}

const most = 6

/** How many items have a fault, and which. */
export function VaultHealthCard({ icon: Icon, title, ids, names, tone }: Props) {
  const { i18n } = useTranslation('passwords')
  const rest = ids.length - most
  return (
    <section className="rounded-lg border bg-card p-4">
      <div className="flex items-center gap-2.5">
        <span className={classes('flex size-7 items-center justify-center rounded-md', toneClasses[tone].soft)}>
          <Icon size={16} aria-hidden />
        </span>
        <h2 className="min-w-0 flex-1 text-sm font-semibold">{title}</h2>
        <span className="heading tnum text-xl">{ids.length.toLocaleString(i18n.language)}</span>
      </div>
      {ids.length === 0 ? (
        <p className="mt-3 text-sm text-subtle-foreground">—</p>
      ) : (
        <ul className="mt-3 grid gap-1 text-sm text-muted-foreground">
          {ids.slice(0, most).map((id) => (
            <li key={id} className="truncate">
              {names.get(id) ?? id.slice(0, 8)}
            </li>
          ))}
          {rest > 0 && <li className="tnum">{`+${rest}…`}</li>}
        </ul>
      )}
    </section>
  )
}
