import { useEffect } from 'react'
import { Link, useNavigate } from 'react-router'
import { WizardFrame } from '~/modules/auth/services/wizard/WizardFrame'
import { WorkspacePreview } from '~/modules/auth/services/wizard/WorkspacePreview'
import { noteWelcome } from '~/modules/growth/services/useFirstWelcome'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { RequireRole } from '~/shared/guards/RequireRole'
import { AddressStep } from './AddressStep'
import { AppsStep } from './AppsStep'
import { BrandStep } from './BrandStep'
import { KnownBrand } from './KnownBrand'
import { SourcesStep } from './SourcesStep'
import { useBrandStep } from './useBrandStep'
import { CustomersOnboardingContext } from './useCustomersOnboardingWizard'
import { useWelcome } from './useWelcome'
import { stepCount, welcomeSection } from './welcome'

/** Leads administrators through what a workspace needs before it sells. */
export function WelcomeScreen() {
  const { currentWorkspace } = useCurrentWorkspace()
  return (
    <RequireRole minRole="admin" fallback="/customers">
      {currentWorkspace && <Welcome key={currentWorkspace.id} workspace={currentWorkspace} />}
    </RequireRole>
  )
}

function Welcome({ workspace }: { workspace: Parameters<typeof useWelcome>[0] }) {
  const { t } = useTranslation('welcome')
  const navigate = useNavigate()
  const wizard = useWelcome(workspace)
  const { data, currentStep } = wizard
  const brand = useBrandStep(wizard, workspace.id)
  const { settings, save } = useWorkspaceSettings(welcomeSection)
  const isFirstVisit = !settings.openedAt
  const { mutate: note } = save
  // It opens by itself no second time.
  useEffect(() => {
    noteWelcome(workspace.id)
    if (isFirstVisit) note({ openedAt: new Date().toISOString() })
  }, [isFirstVisit, note, workspace.id])

  const titles = [
    t('brand.title', 'Your brand'),
    t('apps.title', 'Your apps'),
    t('sources.title', 'Your customers so far'),
    t('address.title', 'Your address'),
  ]
  const texts = [
    t('brand.text', 'Quotes, invoices and emails to customers carry it.'),
    t('apps.text', 'Begin with what your team needs. You can switch on more at any time.'),
    t('sources.text', 'Tick where they are today. The way to bring them over then waits on Home.'),
    t('address.text', 'Customers reply to it, so make sure that it reaches you.'),
  ]
  const end = async () => {
    await wizard.finish()
    await navigate('/home')
  }
  return (
    <CustomersOnboardingContext value={wizard}>
      <WizardFrame
        title={titles[currentStep] ?? ''}
        text={texts[currentStep]}
        step={currentStep}
        count={stepCount}
        preview={<WorkspacePreview data={data} isDrawing={brand.isBusy} />}
      >
        {currentStep === 1 && data.logoUrl && <KnownBrand />}
        {currentStep === 0 && <BrandStep {...brand} />}
        {currentStep === 1 && <AppsStep />}
        {currentStep === 2 && <SourcesStep />}
        {currentStep === 3 && <AddressStep workspaceId={workspace.id} onEnd={end} />}
        <p className="mt-4 border-t pt-4 text-center text-sm">
          <Link to="/customers" className="touch-target relative rounded-xs text-muted-foreground hover:underline">
            {t('later', 'Finish later')}
          </Link>
        </p>
      </WizardFrame>
    </CustomersOnboardingContext>
  )
}
