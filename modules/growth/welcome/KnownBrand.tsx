import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { Button } from '~/shared/ui/Button'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'

/** What the company has said before, in a line in place of a step. */
export function KnownBrand() {
  const { t } = useTranslation('welcome')
  const { data, setCurrentStep } = useCustomersOnboardingWizard()
  const { workspaceName, logoUrl, industry, websiteUrl } = data
  return (
    <div className="flex items-center gap-3 rounded-lg border bg-card px-3 py-2 text-sm">
      <AppIconTile name={workspaceName} logoUrl={logoUrl} size={28} />
      <span className="min-w-0 flex-1 truncate">
        <span className="font-medium">{inLine(workspaceName)}</span>
        <span className="text-muted-foreground">
          {[industry, websiteUrl].filter(Boolean).map((fact) => ` · ${fact}`)}
        </span>
      </span>
      <Button variant="link" size="sm" onClick={() => setCurrentStep(0)}>
        {t('change', 'Change')}
      </Button>
    </div>
  )
}
