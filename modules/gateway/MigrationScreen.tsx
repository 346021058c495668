import { useQuery } from '@tanstack/react-query'
import { Circle, CircleCheck, CircleDashed } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { GatewaySettings } from './client/gatewayClient'
import { gatewaySettingsQuery } from './gatewayData'

type Step = 'done' | 'partial' | 'pending'
const icons = { done: CircleCheck, partial: CircleDashed, pending: Circle }
const colors = { done: 'text-green-text', partial: 'text-amber-text', pending: 'text-subtle-foreground' }

/** A model has moved once something answers in its place. */
const stepOf = ({ isConnected }: GatewaySettings, by: string): Step =>
  !isConnected ? 'pending' : by ? 'done' : 'partial'

/** Which model answers in the place of those that the application was made with. */
export function MigrationScreen() {
  const { t } = useTranslation('gateway')
  const purposes: Record<string, string | undefined> = {
    text: t('vertex.text', 'Writing text'),
    song: t('vertex.song', 'Writing songs'),
    vision: t('vertex.vision', 'Understanding images'),
    print: t('vertex.print', 'Reading text in images'),
    image: t('vertex.image', 'Making images'),
    video: t('vertex.video', 'Making videos'),
  }
  return (
    <Page title={t('nav:gatewayMigration', 'Vertex migration')} width="form">
      <FormSection
        columns={1}
        title={t('vertex.title', 'Models and their providers')}
        text={t('vertex.about', 'If a model is not available here, the default one is used')}
      >
        <QueryView query={useQuery(gatewaySettingsQuery)} size="panel">
          {(settings) => (
            <ul className="text-sm">
              {settings.replaced.map(({ purpose, model, by }) => {
                const step = stepOf(settings, by)
                const Icon = icons[step]
                return (
                  <li key={purpose} className="flex min-h-14 items-center gap-3 border-b py-2 last:border-0">
                    <Icon size={16} className={colors[step]} aria-hidden />
                    <span className="min-w-0 flex-1">
                      <span className="block font-medium">{purposes[purpose] ?? purpose}</span>
                      <span className="block truncate font-mono text-xs text-muted-foreground">
                        {by && by !== model ? `${model} → ${by}` : model}
                      </span>
                    </span>
                    <VertexStepBadge step={step} />
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}

function VertexStepBadge({ step }: { step: Step }) {
  const { t } = useTranslation('gateway')
  if (step === 'done') return <StatusBadge status="done" variant="green" label={t('vertex.statusDone', 'Done')} />
  if (step === 'partial') {
    return <StatusBadge status="partial" variant="amber" label={t('vertex.statusPendingConfig', 'Pending config')} />
  }
  return <StatusBadge status="pending" variant="neutral" label={t('vertex.statusPending', 'Pending')} />
}
