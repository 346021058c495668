/*
 * Draws one line of a list of permissions: an icon, the action and a coloured badge for its rule.
 * While the rule is undefined a skeleton holds the badge's place, so the line can stand before the
 * rules have been read.
 */
import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ruleLooks, type ActionRule } from '~/modules/files/services/rules'
import { classes } from '~/shared/ui/classes'
import { Skeleton } from '~/shared/ui/Skeleton'
import { toneClasses } from '~/shared/ui/tones'

type Props = { icon: LucideIcon; label: string; rule: ActionRule | undefined }

/** Whether one may do something with the open file, before one tries. */
export function AccessRuleRow({ icon: Icon, label, rule }: Props) {
  const { t } = useTranslation()
  // A missing look alone brings the skeleton, so a rule without an entry in ruleLooks would seem
  // to load for good.
  const look = rule && ruleLooks[rule]
  return (
    <li className="flex h-7 items-center gap-2 text-sm">
      <Icon size={16} className="text-muted-foreground" aria-hidden />
      <span className="flex-1">{label}</span>
      {look ? (
        <span className={classes('rounded-full px-2 py-0.5 text-xs font-medium', toneClasses[look.tone].soft)}>
          {t(look.short.key, look.short.english)}
        </span>
      ) : (
        <Skeleton size="inline" />
      )}
    </li>
  )
}
