import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { useMcpServiceTokens } from './useConnector'

const isOnThisMachine = (address: string) => /^https?:\/\/(localhost|127\.|\[::1\])/.test(address)

/** The address of this workspace's door, and what to do with it in Claude. */
export function ConnectSteps({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('ui-settings')
  const { query } = useMcpServiceTokens(workspaceId)
  const steps = [
    t('mcp.stepAdd', 'In Claude, open the settings of connectors and add a custom connector'),
    t('mcp.stepAddress', 'Paste the address above, and connect'),
    t('mcp.stepAgree', 'Sign in to Zorvex, and choose the workspace and what Claude may read'),
  ]
  return (
    <FormSection
      columns={1}
      title={t('mcp.connect', 'Connect Claude')}
      text={t(
        'mcp.connectText',
        'Claude then answers from your customers, tasks, projects and files. It changes nothing',
      )}
    >
      <QueryView query={query} size="inline">
        {({ address }) => (
          <div>
            <CopyField
              label={t('mcp.address', 'Address of the connector')}
              value={address}
              action={t('mcp.copy', 'Copy')}
            />
            {isOnThisMachine(address) && (
              <p className="mt-2 text-xs text-muted-foreground">
                {t(
                  'mcp.onlyHere',
                  'Only programs on this machine reach this address. Claude on the web needs a public one',
                )}
              </p>
            )}
          </div>
        )}
      </QueryView>
      <ol className="grid list-decimal gap-1 ps-5 text-sm">
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
    </FormSection>
  )
}
