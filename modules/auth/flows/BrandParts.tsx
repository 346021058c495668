import { LayoutGrid } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { signupBrand } from '~/modules/auth/signIn/signupBrand'
import { moduleTiles, tilesOfFlow } from './moduleTiles'
import { OnboardingBrandLockup } from './OnboardingBrandLockup'
import { OnboardingChip, OnboardingSectionHeader } from './OnboardingChip'
import { useOnboardingFlow } from './useOnboardingFlow'

function useFlowOfPage() {
  const { pathname, search } = useLocation()
  return { pathname, ...useOnboardingFlow(pathname, new URLSearchParams(search), signupBrand()) }
}

/** Both marks where a flow of the brand is followed, else the usual one. */
export function BrandMark({ children }: { children: ReactNode }) {
  const { status } = useFlowOfPage()
  return status === 'active' ? <OnboardingBrandLockup /> : children
}

/** What the product is made of, below the forms of a flow. */
export function BrandTiles() {
  const { t } = useTranslation('onboarding')
  const { status, flow, pathname } = useFlowOfPage()
  if (status !== 'active' || !/^\/auth\/(login|signup)$/.test(pathname)) return null
  return (
    <section className="mt-6 grid gap-4">
      <OnboardingSectionHeader icon={LayoutGrid} tone="blue" title={t('tiles', 'All in one place')} />
      <div className="flex flex-wrap justify-center gap-2">
        {(tilesOfFlow(flow) ?? moduleTiles).map(({ id, icon, tone, label }) => (
          <OnboardingChip key={id} icon={icon} tone={tone} label={t(label.key, label.english)} />
        ))}
      </div>
    </section>
  )
}
