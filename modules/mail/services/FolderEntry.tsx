import { type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { treeIndent } from '~/shared/ui/treeIndent'

type Props = {
  to: string
  isCurrent: boolean
  onChosen?: () => void
  label: string
  icon?: LucideIcon
  tone?: Tone
  depth?: number
  count?: number
  /** Something went wrong, as many times. */
  isAlarm?: boolean
  menu?: MenuEntry[]
}

/** A list of mail, with how much waits there. */
export function FolderEntry(props: Props) {
  const { to, isCurrent, onChosen, label, icon: Icon, tone, depth = 0, count = 0, isAlarm, menu } = props
  return (
    <div className="group relative">
      <Link
        to={to}
        aria-current={isCurrent ? 'page' : undefined}
        onClick={onChosen}
        style={{ paddingInlineStart: 8 + treeIndent(depth) }}
        className={classes(
          'flex h-8 items-center gap-2.5 rounded-md pe-2 text-sm pointer-coarse:h-11',
          isCurrent
            ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5'
            : 'text-sidebar-foreground hover:bg-hover',
        )}
      >
        {Icon ? (
          <Icon
            size={16}
            aria-hidden
            className={classes('shrink-0', isCurrent ? 'text-primary-text' : 'text-subtle-foreground')}
          />
        ) : (
          <span className={classes('mx-1 size-2 shrink-0 rounded-full', toneClasses[tone ?? 'neutral'].solid)} />
        )}
        <span className="min-w-0 flex-1 truncate">{label}</span>
        {count > 0 && (
          <span
            className={classes(
              'tnum text-xs',
              isAlarm
                ? 'font-medium text-red-text'
                : isCurrent
                  ? 'font-normal text-muted-foreground'
                  : 'font-normal text-subtle-foreground',
              menu && 'group-focus-within:invisible group-hover:invisible pointer-coarse:visible! pointer-coarse:me-8',
            )}
          >
            {count > 99 ? '99+' : count}
          </span>
        )}
      </Link>
      {menu && (
        <span className="absolute inset-y-0 end-1 flex items-center opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <MoreMenu name={label} size="xs" entries={menu} />
        </span>
      )}
    </div>
  )
}
