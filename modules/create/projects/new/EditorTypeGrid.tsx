import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ProjectKind, projectKinds } from '~/shared/editor/projects/projectKinds'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'

type Props = {
  types: ProjectKind[]
  chosen: ProjectKind
  onSelect: (type: ProjectKind) => void
}

/** What can be begun, a tile for each kind. */
export function EditorTypeGrid({ types, chosen, onSelect }: Props) {
  const { t } = useTranslation('projects')
  return (
    <ul className="grid grid-cols-2 gap-2 sm:grid-cols-3">
      {types.map((type) => {
        const { one, icon: Icon, tone } = projectKinds[type]
        return (
          <li key={type}>
            <button
              type="button"
              aria-pressed={type === chosen}
              data-first-focus={type === chosen || undefined}
              onClick={() => onSelect(type)}
              className={classes(
                'flex h-12 w-full items-center gap-2.5 rounded-md border px-2.5 text-start text-sm font-medium transition-colors duration-fast',
                type === chosen ? 'border-primary bg-primary-soft' : 'hover:bg-hover',
              )}
            >
              <span
                className={classes(
                  'flex size-7 shrink-0 items-center justify-center rounded-md',
                  toneClasses[tone].soft,
                )}
              >
                <Icon size={16} aria-hidden />
              </span>
              <span className="min-w-0 truncate">{t(one.key, one.english)}</span>
            </button>
          </li>
        )
      })}
    </ul>
  )
}
