import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { confirmCopyKeys } from './flowCopyKeys'
import { flowVariants, type FlowVariant } from './flowDefinition'
import { useActiveFlow } from './FlowProvider'
import { useFlowCopy } from './useFlowCopy'
import { useOnboardingProjectLookup } from './useOnboardingProjectLookup'

const pages = ['/auth/login', '/auth/signup', '/auth/verify-email', '/auth/confirm']

export function FlowRunner({ isHarnessAllowed }: { isHarnessAllowed: boolean }) {
  const { t } = useTranslation('onboarding')
  const copy = useFlowCopy()
  const keys = confirmCopyKeys(useActiveFlow().variant ?? 'login')
  const { resumeProject } = useOnboardingProjectLookup()
  return (
    <BrandedAuthCard
      title={copy(keys.successHeadline, t('run.title', 'Welcome to Zorvex'))}
      text={
        resumeProject
          ? t('run.resume', 'You worked on {{name}} last.', { name: resumeProject.name })
          : copy(keys.successSubcopy, t('run.text', 'Everything that you need is one click away.'))
      }
    >
      <RoadButton to="/home">{t('run.open', 'Open Home')}</RoadButton>
      {isHarnessAllowed && <Previews />}
    </BrandedAuthCard>
  )
}

/** Each page of the flow as its people would see it, before it is live. */
function Previews() {
  const { t } = useTranslation('onboarding')
  const [query] = useSearchParams()
  const preview = (variant: FlowVariant) => {
    const words = { brand: query.get('brand') ?? '', preset: query.get('preset') ?? '', email: 'name@example.com' }
    return `${new URLSearchParams({ ...words, onboarding: 'v2', preview: '1', variant })}`
  }
  return (
    <section className="border-t pt-4 text-sm">
      <h2 className="font-semibold">{t('run.pages', 'Pages of this flow')}</h2>
      <ul className="mt-2 grid gap-1">
        {flowVariants.flatMap((variant) =>
          pages.map((page) => (
            <li key={variant + page}>
              <Link to={`${page}?${preview(variant)}`} className="rounded-xs text-primary-text hover:underline">
                {page.slice('/auth/'.length)} · {variant}
              </Link>
            </li>
          )),
        )}
      </ul>
    </section>
  )
}
