/*
 * Shows how many people a campaign leaves out, grouped by reason, with a line for each that
 * unfolds to the names. All of it comes from the reach that was already counted, and opening a
 * line loads nothing.
 */
import { comma } from '~/packages/core/languages/comma'
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leftOutWords } from '~/modules/marketing/campaigns/campaigns'
import type { Reach } from '~/modules/marketing/campaigns/campaignsData'
import { useNumber } from '~/modules/marketing/services/useNumber'

/** Who gets no mail, by the reason. Each line opens its names. */
export function LeftOutRows({ reach }: { reach: Reach }) {
  const { t } = useTranslation('marketing')
  const { number } = useNumber()
  // With nobody left out there is no heading either.
  if (reach.left_out.length === 0) return null
  // A closed line names the first person and counts the rest: 12 people give one name "and 11
  // more", and a single person is just named. The list of names can be shorter than the count, say
  // 50 names for 80 people, and then ends in an ellipsis. The opened line hides its preview but
  // keeps its room, so nothing shifts.
  return (
    <section className="mt-4 border-t pt-4">
      <h3 className="text-sm font-semibold">{t('leftOutTitle', 'Left out')}</h3>
      {reach.left_out.map(({ reason, people, names }) => (
        <details key={reason} className="group mt-1 text-sm">
          <summary className="flex min-h-7 cursor-pointer list-none items-center gap-3 rounded-sm [&::-webkit-details-marker]:hidden">
            <span className="tnum min-w-6 font-semibold">{number(people)}</span>
            <span>{t(leftOutWords[reason].key, leftOutWords[reason].english)}</span>
            <span className="min-w-0 flex-1 truncate text-end text-xs text-muted-foreground group-open:invisible">
              {people === 1
                ? names[0]
                : t('nameAndMore', '{{name}} and {{count}} more', { name: names[0], count: people - 1 })}
            </span>
            <ChevronRight
              size={14}
              aria-hidden
              className="shrink-0 text-subtle-foreground transition-transform group-open:fold-open"
            />
          </summary>
          <p className="ps-9 pb-2 text-xs leading-5 text-muted-foreground">
            {names.join(comma())}
            {people > names.length && ' …'}
          </p>
        </details>
      ))}
    </section>
  )
}
