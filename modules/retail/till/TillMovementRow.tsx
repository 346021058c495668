import { ArrowDownToLine, ArrowUpFromLine, Inbox } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'
import type { TillMovement } from './tillData'

type Props = {
  movement: TillMovement
  /** Of the till that it belongs to; absent where that is not known. */
  staffName: string | undefined
  currency: string
}

/** Money that was put into a till, or taken out. */
export function TillMovementRow({ movement, staffName, currency }: Props) {
  const { t, i18n } = useTranslation('common')
  const { type, reason, amount, createdAt, approvedBy } = movement
  const isIn = type === 'pay_in'
  const isDrawer = type === 'open_drawer'
  const Icon = isDrawer ? Inbox : isIn ? ArrowDownToLine : ArrowUpFromLine
  const title = isDrawer
    ? t('retail:till.drawerOpened', 'Drawer opened')
    : isIn
      ? t('tillManagement.payIn', 'Pay In')
      : t('tillManagement.payOut', 'Pay Out')
  const till = staffName
    ? t('tillManagement.staffTill', "{{name}}'s Till", { name: staffName })
    : t('tillManagement.till', 'Till')
  const who = [
    movement.staffName,
    approvedBy &&
      approvedBy !== movement.staffName &&
      t('retail:till.allowedBy', 'allowed by {{name}}', { name: approvedBy }),
  ]
  const time = new Date(createdAt).toLocaleTimeString(i18n.language, { hour: 'numeric', minute: '2-digit' })
  return (
    <li className="flex items-center gap-3 py-3">
      <span
        className={classes(
          'flex size-9 shrink-0 items-center justify-center rounded-full',
          isDrawer
            ? 'bg-muted text-muted-foreground'
            : isIn
              ? 'bg-green-soft text-green-text'
              : 'bg-red-soft text-red-text',
        )}
      >
        <Icon size={16} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{[title, reason].filter(Boolean).join(' — ')}</span>
        <span className="tnum block text-xs text-muted-foreground">
          {[!isDrawer && till, ...who, time].filter(Boolean).join(' · ')}
        </span>
      </span>
      {!isDrawer && (
        <span className={classes('tnum text-sm font-medium', isIn ? 'text-green-text' : 'text-red-text')}>
          {(isIn ? '+' : '-') + writeExactly(amount, currency, i18n.language)}
        </span>
      )}
    </li>
  )
}
