import { useMutation, useQuery } from '@tanstack/react-query'
import { FileSignature, LayoutTemplate } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { envelopeEditorAddress, templateEnvelopeStats } from '~/modules/legal/services/signing/envelopes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { envelopeList } from './envelopeList'
import { templateEnvelopesQuery } from './envelopesData'
import { startFromTemplate } from './startEnvelope'
import { useEnvelopes } from './useEnvelopes'
import { useSigningRights } from './useSigningRights'

/** The agreements that can be sent again and again, and how those that were made from them have ended. */
export function AgreementTemplatesScreen() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [address] = useSearchParams()
  const templates = useQuery(agreementTemplatesQuery(workspaceId))
  const { data: envelopes = [] } = useQuery(templateEnvelopesQuery(workspaceId))
  const { canSend } = useSigningRights()
  const { refresh } = useEnvelopes()
  const use = useMutation({
    mutationFn: (template: { id: string; name: string }) =>
      startFromTemplate({ workspaceId, id: crypto.randomUUID() }, template),
    onSuccess: (id) => {
      void refresh()
      void navigate(envelopeEditorAddress(id))
    },
    meta: { failureTitle: t('notStarted', 'The document could not be opened') },
  })
  return (
    <Page
      title={t('templates', 'Agreement templates')}
      ground="sheet"
      path={<BackToList href={envelopeList.href} label={t('backToList', 'Back to the envelopes')} />}
    >
      <QueryView
        query={templates}
        errorTitle={t('templatesFailed', 'Templates could not be loaded')}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('noTemplates', 'No agreement templates yet')}
            text={t('templatesUse', 'Agreements that you send again and again stand here')}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y">
            {rows.map((template) => {
              const { total, completed, inFlight, successRate } = templateEnvelopeStats(envelopes, template.id)
              const isHighlighted = template.id === address.get('highlight')
              return (
                <li
                  key={template.id}
                  ref={(row) => {
                    if (isHighlighted) row?.scrollIntoView({ block: 'nearest' })
                  }}
                  className={classes(
                    'flex flex-wrap items-center gap-x-4 gap-y-2 px-3 py-3 text-sm',
                    isHighlighted && 'bg-primary-soft',
                  )}
                >
                  <FileSignature size={18} className="shrink-0 text-muted-foreground" aria-hidden />
                  <span className="min-w-40 flex-1">
                    <span className="block font-medium">{template.name}</span>
                    {template.description && <span className="text-muted-foreground">{template.description}</span>}
                  </span>
                  <StatusBadge status={template.status ?? 'draft'} />
                  <span className="tnum text-xs text-muted-foreground md:w-56">
                    {total === 0
                      ? t('neverUsed', 'Not used yet')
                      : t('templateStats', '{{completed}} signed{{share}}, {{waiting}} waiting', {
                          completed,
                          waiting: inFlight,
                          share: successRate === null ? '' : ` (${successRate}%)`,
                        })}
                  </span>
                  {canSend && (
                    <Button
                      size="sm"
                      loading={use.isPending && use.variables.id === template.id}
                      onClick={() => use.mutate(template)}
                    >
                      {t('useTemplate', 'Use')}
                    </Button>
                  )}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
