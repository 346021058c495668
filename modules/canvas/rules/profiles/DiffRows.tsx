/*
 * Draws what applying rules would change, as pieces for a preview that its owner puts together.
 * ApplySectionToggle frames one part with a checkbox and a count, ElementDiff lists element rules,
 * and both ElementDiff and other callers can use ChangeRows, which draws a PermissionDiffRow for
 * each changed key. Nothing here holds state: what is checked belongs to the owner and comes in
 * through props.
 */
import type { ReactNode } from 'react'
import { ArrowRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ProfileDiff, type RuleChange } from '~/packages/core/templates/rules/applyPermissionProfile'
import { describeSelector } from '~/packages/core/templates/rules/describeSelector'
import { labelOfKey } from '~/shared/drawing/permissions/describeProfile'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'

/**
 * Strings stand as they are, a rule that is not set becomes a dash, and anything else is written
 * as JSON, so true reads "true".
 */
const wordsOf = (value: unknown) =>
  typeof value === 'string' ? value : value === undefined ? '—' : JSON.stringify(value)

/** One rule that changes: its key, what it said, and what it says then. */
export function PermissionDiffRow({ keyName, before, after }: RuleChange) {
  const { t } = useTranslation('rules')
  return (
    <li className="flex min-w-0 items-center gap-2 text-xs" title={labelOfKey(keyName, t)}>
      <code className="min-w-0 flex-1 truncate font-mono">{keyName}</code>
      <span className="text-muted-foreground">{wordsOf(before)}</span>
      <ArrowRight size={12} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
      <span className={classes('font-medium', after === 'deny' && 'text-red-text')}>{wordsOf(after)}</span>
    </li>
  )
}

type SectionProps = {
  label: string
  /**
   * The owner's choice. With a count of 0 the box shows as unchecked and disabled, but this value
   * is left untouched, so the choice shows again once there is something to change.
   */
  checked: boolean
  onChange: (checked: boolean) => void
  /**
   * How many changes the part has. At 0 the children are not rendered, even if checked is true.
   */
  count: number
  children: ReactNode
}

/** A part of what would change, which can be left out. */
export function ApplySectionToggle({ label, checked, onChange, count, children }: SectionProps) {
  return (
    <section className="grid gap-2 border-b py-3 first:pt-0 last:border-0">
      <div className="flex items-center gap-2">
        <Checkbox label={label} value={checked && count > 0} disabled={count === 0} onChange={onChange} />
        <CountBadge count={count} />
      </div>
      {checked && count > 0 && <div className="grid gap-2 ps-6">{children}</div>}
    </section>
  )
}

/**
 * Keys the rows by keyName, so a key may stand only once in the list.
 */
export const ChangeRows = ({ changes }: { changes: RuleChange[] }) => (
  <ul className="grid gap-1">
    {changes.map((change) => (
      <PermissionDiffRow key={change.keyName} {...change} />
    ))}
  </ul>
)

/** The rules for elements, each with how many it is for. */
export function ElementDiff({ diff }: { diff: ProfileDiff }) {
  const { t } = useTranslation('rules')
  // Rules that fit an element come first, then those that fit none. Both lists share one set of
  // React keys, so a ruleId must not be in both. An unmatched rule shows its selector and "None
  // here", without rows of changes.
  return [...diff.elementRules, ...diff.unmatchedRules].map((rule) => (
    <div key={rule.ruleId} className="grid gap-1">
      <p className="text-sm">
        {describeSelector(rule.selector, t)}{' '}
        <span className="text-muted-foreground">
          {rule.unmatched
            ? t('preview.noneFits', 'None here')
            : t('preview.elements', {
                count: rule.matchedElementIds.length,
                defaultValue_one: '{{count}} element',
                defaultValue_other: '{{count}} elements',
              })}
        </span>
      </p>
      {!rule.unmatched && <ChangeRows changes={rule.permissionChanges} />}
    </div>
  ))
}
