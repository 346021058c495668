/*
 * Shows how much content a workspace holds and which way that amount is moving. The cell tells
 * three cases apart: never counted, counted but empty, and filled. For a filled workspace the same
 * breakdown is placed either in a hover card or openly on the page, and all numbers and dates
 * follow the language of the interface. The trend badge stands alone and needs only its own value.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { HoverCard } from '~/shared/ui/HoverCard'
import { Tag } from '~/shared/ui/Tag'
import { modulesOf, substanceLines, trends } from './workspaces'
import type { ListedWorkspace } from './workspacesData'

type Substance = ListedWorkspace['substance']

/** How much there is in a workspace; what it is shows under the pointer, or below it with `isOpen`. */
export function SubstanceSummaryCell({ substance, isOpen = false }: { substance: Substance; isOpen?: boolean }) {
  const { t, i18n } = useTranslation('admin')
  const total = substance?.total ?? 0
  // Both cases without content end here, but they read differently: a missing substance was never
  // counted, while an existing one with a total of zero or null also tells the day of the last
  // check.
  if (!substance || total === 0) {
    const day = substance && new Date(substance.refreshed_at)
    return (
      <span className="text-muted-foreground">
        {day
          ? t('substance.noneSince', 'No substantive content (last checked {{day}})', {
              day: day.toLocaleDateString(i18n.language, { month: 'short', day: 'numeric' }),
            })
          : t('substance.never', 'Not counted yet')}
      </span>
    )
  }
  const summary = jsonObject(substance.summary)
  // The plural form follows the number of modules, not of items, because count is the module count
  // and total is passed as finished text. In English, 1200 items in one module read "1,200 items
  // across 1 module". A single item needs no module count.
  const words =
    total === 1
      ? t('substance.single', '1 item')
      : t('substance.total', {
          count: modulesOf(summary).length,
          total: total.toLocaleString(i18n.language),
          defaultValue_one: '{{total}} items across {{count}} module',
          defaultValue_other: '{{total}} items across {{count}} modules',
        })
  // Built once for both layouts below. Each line is its own key, so the lines have to differ from
  // one another.
  const lines = (
    <ul className="grid gap-1 text-xs text-muted-foreground">
      {substanceLines(summary, i18n.language, t).map((line) => (
        <li key={line} className="first-letter:uppercase">
          {line}
        </li>
      ))}
    </ul>
  )
  // The open layout sets the total apart as a large figure, so its words are worded anew without
  // the number instead of reusing the sentence above.
  if (isOpen) {
    return (
      <div className="grid gap-2">
        <p>
          <span className="heading tnum block text-2xl">{total.toLocaleString(i18n.language)}</span>
          <span className="text-muted-foreground">
            {total === 1
              ? t('substance.item', 'item')
              : t('substance.modules', {
                  count: modulesOf(summary).length,
                  defaultValue_one: 'items across {{count}} module',
                  defaultValue_other: 'items across {{count}} modules',
                })}
          </span>
        </p>
        {lines}
      </div>
    )
  }
  // The trigger is a real button rather than plain text, so that the keyboard can reach it as well
  // as the pointer.
  return (
    <HoverCard
      trigger={
        <button type="button" className="truncate underline-offset-4 hover:underline focus-visible:underline">
          {words}
        </button>
      }
    >
      <p className="mb-2 font-medium">{words}</p>
      {lines}
    </HoverCard>
  )
}

/** How the content of a workspace moved within a month. */
export function TrendBadge({ trend }: { trend: string | null | undefined }) {
  const { t } = useTranslation('admin')
  // A missing trend is looked up just like an unknown one, and whatever has no entry in trends
  // ends as a dash instead of an error.
  const known = trends[trend ?? '']
  if (!known) return <span className="text-subtle-foreground">—</span>
  return <Tag color={known.tone}>{`${known.mark} ${t(known.label.key, known.label.english)}`}</Tag>
}
