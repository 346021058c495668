import { comma } from '~/packages/core/languages/comma'
import { ChevronRight, UserRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { missingFields as findMissing } from '~/modules/create/shortVideos/creator'

type Props = { missingFields: ReturnType<typeof findMissing>; onComplete: () => void }

/** Leads to the fields that would make ideas better. */
export function ProfileCompletionBanner({ missingFields, onComplete }: Props) {
  const { t } = useTranslation('glinto')
  if (missingFields.length === 0) return null
  const names = {
    industry: t('profile.field.industry', 'industry'),
    bio: t('profile.field.bio', 'bio'),
    job_title: t('profile.field.jobTitle', 'job title'),
    role_description: t('profile.field.role', 'role description'),
    business_name: t('profile.field.business', 'business name'),
  }
  const shown = missingFields.slice(0, 3).map((name) => names[name])
  const rest = missingFields.length - shown.length
  const fields = shown.join(comma()) + (rest > 0 ? t('profile.field.more', ' +{{count}} more', { count: rest }) : '')
  return (
    <button
      type="button"
      onClick={onComplete}
      className="flex w-full items-center gap-3 rounded-lg border bg-card px-4 py-3 text-start hover:bg-muted"
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-full bg-amber-soft text-amber-text">
        <UserRound size={18} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block text-sm font-semibold">
          {t('profile.completenessBanner.title', 'Complete your profile for better content')}
        </span>
        <span className="block text-sm text-muted-foreground">
          {t('profile.completenessBanner.addFields', 'Add your {{fields}}', { fields })}
        </span>
      </span>
      <ChevronRight size={16} className="shrink-0 text-muted-foreground rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
