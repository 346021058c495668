/*
 * Shows a person's or a team's meeting figures for a chosen period. The period lives in component
 * state and the scope comes from the address by way of useMeetingStatsScope; both go into
 * useMeetingMetrics, so changing either asks for another set of figures. The answer is turned into
 * four entries for FigureStrip, with a dash where a figure cannot be given.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { type Range, type Scope, useMeetingMetrics, useMeetingStatsScope } from './meetingMetrics'

/**
 * Holds no state: the caller passes the scope and its setter. MeetingFigures renders it only when
 * canViewTeam is true.
 */
export function StatsScopeSwitch({ scope, setScope }: { scope: Scope; setScope: (scope: Scope) => void }) {
  const { t } = useTranslation('notes')
  return (
    <SegmentedRadioGroup<Scope>
      size="sm"
      hideLabel
      label={t('metrics.whose', 'Whose figures')}
      value={scope}
      onChange={setScope}
      options={[
        { value: 'me', label: t('meetings.metrics.myStats', 'My stats') },
        { value: 'team', label: t('meetings.metrics.teamStats', 'Team stats') },
      ]}
    />
  )
}

/** One's own figures, or those of the team. */
export function MeetingFigures() {
  const { t, i18n } = useTranslation('notes')
  // Starts at 30 days again on each mount, unlike the scope, which survives a reload because it is
  // in the address.
  const [range, setRange] = useState<Range>('30d')
  const { scope, setScope, canViewTeam } = useMeetingStatsScope()
  const { data, isError } = useMeetingMetrics(range, scope)
  const days = (count: number) => t('metrics.days', '{{count}} days', { count })
  // Undefined stays undefined, so the dash after ?? can step in, while a count of 0 is written as
  // 0. Minutes are rounded before they come here: 90 seconds give 1.5 and are shown as 2.
  const write = (count: number | undefined) => count?.toLocaleString(i18n.language)
  // Tells a failed request from one still loading: a dash for the first, undefined for the second.
  // Figures already loaded win over it, even if a later request fails.
  const dash = isError ? '—' : undefined
  return (
    <section aria-label={t('metrics.title', 'Figures')} className="pt-4">
      <div className="flex flex-wrap items-center gap-2 px-4 pb-4 md:px-6">
        <SegmentedRadioGroup<Range>
          size="sm"
          hideLabel
          label={t('metrics.range', 'Period')}
          value={range}
          onChange={setRange}
          options={[
            { value: '7d', label: days(7) },
            { value: '30d', label: days(30) },
            { value: '90d', label: days(90) },
          ]}
        />
        {canViewTeam && <StatsScopeSwitch scope={scope} setScope={setScope} />}
      </div>
      <FigureStrip
        figures={[
          { label: t('recordings', 'Recordings'), value: write(data?.recordings) ?? dash },
          { label: t('metrics.minutes', 'Minutes'), value: write(data && Math.round(data.seconds / 60)) ?? dash },
          {
            label: t('metrics.speaker', 'Spoke most'),
            value: data ? (data.speaker ?? '—') : dash,
            note: data?.speaker
              ? t('metrics.turns', {
                  count: data.turns,
                  defaultValue_one: '{{count}} time',
                  defaultValue_other: '{{count}} times',
                })
              : undefined,
          },
          {
            label: t('metrics.good', 'Went well'),
            value: data ? (data.judged > 0 ? write(data.good) : '—') : dash,
            note: data?.judged ? t('metrics.of', 'of {{count}}', { count: data.judged }) : undefined,
          },
        ]}
      />
    </section>
  )
}
