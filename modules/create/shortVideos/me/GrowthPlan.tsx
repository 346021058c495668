import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { CopyButton } from '~/modules/create/shortVideos/post/CopyButton'
import { industries } from '~/modules/create/shortVideos/creator'
import type { CreatorProfile } from '~/modules/create/shortVideos/postsData'
import { buildGrowthPlan } from './growthPlan'

/** The plan of the week. */
export function GrowthPlan({ profile }: { profile: CreatorProfile }) {
  const { t } = useTranslation('glinto')
  const say = ({ key, english }: Text) => t(key, english)
  const plan = buildGrowthPlan(profile)
  const trade = industries.find(({ value }) => value === plan.primaryIndustry)
  const names = { trade: trade ? say(trade.label) : '', town: profile.city ?? '' }
  return (
    <div className="grid gap-8">
      <section className="rounded-lg border bg-card p-5 sm:p-6">
        <p className="text-xs text-muted-foreground">
          {names.town
            ? t('plan.forPlace', 'This week · {{trade}} in {{town}}', names)
            : t('plan.for', 'This week · {{trade}}', names)}
        </p>
        <h2 className="heading mt-2 text-2xl">{say(plan.weeklyFocus.title)}</h2>
        <p className="mt-2 text-base text-muted-foreground">{say(plan.weeklyFocus.words)}</p>
      </section>
      <div className="grid gap-8 sm:grid-cols-2">
        <Part title={t('plan.quickWins', 'Quick wins')} lines={plan.quickWins.map(say)} />
        <Part title={t('plan.rhythm', 'Your rhythm')} lines={[say(plan.schedule)]} />
        <Part title={t('plan.trade', 'For your trade')} lines={plan.industryTips.tips.map(say)} />
        <Part title={t('plan.place', 'For your place')} lines={plan.locationTips.map(say)} />
      </div>
      <Part title={t('plan.hashtags', 'Hashtags')} lines={[plan.industryTips.hashtags.join(' ')]}>
        <CopyButton text={plan.industryTips.hashtags.join(' ')} label={t('copyHashtags', 'Copy hashtags')} />
      </Part>
    </div>
  )
}

function Part({ title, lines, children }: { title: string; lines: string[]; children?: ReactNode }) {
  return (
    <section>
      <div className="flex items-center justify-between gap-2 pb-1">
        <h3 className="text-sm font-semibold">{title}</h3>
        {children}
      </div>
      <ul className="grid gap-1.5 text-base text-muted-foreground">
        {lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </section>
  )
}
