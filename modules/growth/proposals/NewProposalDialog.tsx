import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { useSubmitProposal } from './composer/useSubmitProposal'
import { CustomerPickers } from './editor/CustomerPickers'
import { TemplateField, useIsChoosingTemplate } from './editor/TemplateField'
import { useOfferDefaults } from './editor/useOfferDefaults'
import { newProposalForm, useProposalForm } from './editor/useProposalForm'
import { useProposalPage } from './editor/useProposalPage'

type Defaults = NonNullable<ReturnType<typeof useOfferDefaults>>
type Props = { onClose: () => void }

/** Asks for what a proposal begins with, then opens its editor. */
export function NewProposalDialog({ onClose }: Props) {
  const defaults = useOfferDefaults('proposal')
  return defaults && <NewProposal defaults={defaults} onClose={onClose} />
}

function NewProposal({ defaults: { generalTerms, ...beginning }, onClose }: Props & { defaults: Defaults }) {
  const { t } = useTranslation('proposals')
  const navigate = useNavigate()
  const control = useProposalForm(
    () => newProposalForm({ ...beginning, terms: generalTerms }),
    ({ title }) => ({ title: !title.trim() && t('enterTitle', 'Please enter a title') }),
  )
  const { form, change, field, check } = control
  const submit = useSubmitProposal(useProposalPage(form))
  const isChoosing = useIsChoosingTemplate()
  const begin = () => {
    if (check()) submit.mutate({ form }, { onSuccess: (id) => void navigate(proposalAddress(id)) })
  }
  return (
    <Dialog
      title={t('newProposal', 'New Proposal')}
      action={{ label: t('create', 'Create proposal'), loading: submit.isPending || isChoosing, onClick: begin }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField {...field('title')} required label={t('title', 'Title')} />
        </div>
        <CustomerPickers control={control} />
        <div className="sm:col-span-2">
          <TemplateField
            templateId={form.templateId}
            onChange={(part, name) =>
              change({
                ...part,
                title: form.title || (name && t('newFromTemplate', 'New Proposal from {{name}}', { name })),
              })
            }
          />
        </div>
      </div>
    </Dialog>
  )
}
