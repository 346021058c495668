import { CircleCheck, MonitorX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buildSettings } from '~/packages/core/buildSettings'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { AppInstalledBadge } from './AppInstalledBadge'
import { installSteps } from './installSteps'
import { isStandalone, wasInstalled } from './standaloneWindow'

/** How Zorvex gets a window and a sign of its own on this device. */
export function InstallScreen() {
  const { t } = useTranslation('help')
  const steps = installSteps(navigator)
  const title = t('install.title', 'Install Zorvex')
  if (isStandalone()) {
    return (
      <Page title={title}>
        <EmptyState
          icon={CircleCheck}
          title={t('install.done', 'Zorvex is installed')}
          text={t('install.doneText', 'You are working in it right now')}
        />
      </Page>
    )
  }
  if (steps.length === 0) {
    return (
      <Page title={title}>
        <EmptyState
          icon={MonitorX}
          title={t('install.impossible', 'This browser cannot install apps')}
          text={t('install.impossibleText', 'Open this page in another browser, or go on here: nothing is missing')}
        />
      </Page>
    )
  }
  return (
    <Page title={title} width="form" beside={<AppInstalledBadge />}>
      <p className="text-sm text-muted-foreground">
        {wasInstalled()
          ? t(
              'install.again',
              'Zorvex is installed on this device. You find it among your apps. If it is gone, install it like this:',
            )
          : t(
              'install.use',
              'It opens in a window of its own. Without a connection it shows the pages that you have opened before.',
            )}
      </p>
      <ol className="mt-6 grid gap-4">
        {steps.map(({ key, english }, index) => (
          <li key={key} className="flex items-start gap-3 text-sm">
            <InstallStepNumber number={index + 1} />
            <span className="pt-1">{t(key, english)}</span>
          </li>
        ))}
      </ol>
      {buildSettings.phoneAppAddress && (
        <a
          href={buildSettings.phoneAppAddress}
          target="_blank"
          rel="noreferrer"
          className="mt-8 inline-block text-sm font-medium text-primary-text"
        >
          {t('install.phone', 'Get the phone app')}
        </a>
      )}
    </Page>
  )
}

const InstallStepNumber = ({ number }: { number: number }) => (
  <span
    aria-hidden
    className="tnum flex size-7 shrink-0 items-center justify-center rounded-full bg-primary-soft text-sm font-semibold text-primary-text"
  >
    {number}
  </span>
)
