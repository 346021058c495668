/*
 * Asks for a new name and a short description of one flow and sends both through the change
 * mutation that the caller passes in. The mutation's pending state shows as loading on the button.
 */
import type { OnboardingFlow } from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import type { useFlows } from './useFlows'

type Props = { flow: OnboardingFlow; change: ReturnType<typeof useFlows>['change']; onClose: () => void }

export function FlowNameDialog({ flow, change, onClose }: Props) {
  const { t } = useTranslation('flows')
  // Both fields start as empty strings where the flow holds null. The check trims the name, so a
  // name of spaces alone gets the message too; the description may stay empty.
  const { values, field, check } = useForm(
    { display_name: flow.display_name ?? '', description: flow.description ?? '' },
    ({ display_name }) => ({ display_name: !display_name.trim() && t('nameless', 'Give it a name') }),
  )
  const save = () => {
    // Nothing is sent while the check fails. The dialog closes on success alone, so a failed
    // rename leaves the typed words in place.
    if (check()) change.mutate({ id: flow.id, ...writtenValues(values) }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={t('renameTitle', 'Rename flow')}
      onClose={onClose}
      action={{ label: t('renameIt', 'Rename'), onClick: save, loading: change.isPending }}
    >
      <div className="grid gap-4">
        <TextField label={t('name', 'Name')} required {...field('display_name')} />
        <TextField label={t('description', 'Short description')} {...field('description')} />
      </div>
    </Dialog>
  )
}
