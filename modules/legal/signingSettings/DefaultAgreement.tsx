import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'

const none = 'none'

/** The agreement that new envelopes offer first. It is stored at once, and nothing else with it. */
export function DefaultAgreement() {
  const { t } = useTranslation('esignature')
  const { settings, save } = useWorkspaceSettings()
  const { data: templates = [] } = useQuery(agreementTemplatesQuery(useWorkspaceId()))
  const { default_msa_template_id: stored } = settings
  const known = templates.find(({ id }) => id === stored)
  const saveDefaultAgreement = (id: string | null) =>
    save.mutate(
      { default_msa_template_id: id },
      {
        onSuccess: () =>
          showToast({ title: t('i18n.defaultDocumentSettingsSaved', 'Default document settings saved') }),
        onError: (error) => {
          console.error('Failed to save default document settings:', error)
          showToast({ kind: 'error', title: t('i18n.failedToSaveDefaults', 'Failed to save defaults') })
        },
      },
    )
  return (
    <div data-shows="page">
      <FormSection
        columns={1}
        title={t('defaultAgreement', 'Default agreement')}
        text={t('defaultAgreementText', '“New Envelope” offers it first.')}
      >
        <Select
          label={t('template', 'Template')}
          disabled={save.isPending}
          value={known?.id ?? none}
          onChange={(id) => saveDefaultAgreement(id === none ? null : id)}
          options={[
            { value: none, label: t('noTemplate', 'None') },
            ...templates.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
      </FormSection>
    </div>
  )
}
