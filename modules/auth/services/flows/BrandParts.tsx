import { LayoutGrid } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { signupBrand } from '~/modules/auth/services/signIn/signupBrand'
import { FlowProvider, useActiveFlow } from './FlowProvider'
import { moduleTiles } from './moduleTiles'
import { OnboardingBrandLockup } from './OnboardingBrandLockup'
import { OnboardingChip, OnboardingSectionHeader } from './OnboardingChip'
import { useFlowModuleTiles } from './useFlowModuleTiles'
import { useOnboardingFlow } from './useOnboardingFlow'

/** Both marks where a flow of the brand is followed, else the usual one. */
export function BrandMark({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const { status } = useOnboardingFlow(pathname, new URLSearchParams(search), signupBrand())
  return status === 'active' ? <OnboardingBrandLockup /> : children
}

/** What the product is made of, below the forms of a flow. */
export function BrandTiles() {
  const isForm = /^\/auth\/(login|signup)$/.test(useLocation().pathname)
  return (
    isForm && (
      <FlowProvider>
        <Tiles />
      </FlowProvider>
    )
  )
}

function Tiles() {
  const { t } = useTranslation('onboarding')
  const { status } = useActiveFlow()
  const tiles = useFlowModuleTiles() ?? moduleTiles
  if (status !== 'active') return null
  return (
    <section className="mt-6 grid gap-4">
      <OnboardingSectionHeader icon={LayoutGrid} tone="blue" title={t('tiles', 'All in one place')} />
      <div className="flex flex-wrap justify-center gap-2">
        {tiles.map(({ id, icon, tone, label }) => (
          <OnboardingChip key={id} icon={icon} tone={tone} label={t(label.key, label.english)} />
        ))}
      </div>
    </section>
  )
}
