import { useState } from 'react'
import { ProjectPicker } from '~/shared/flow/projects/ProjectPicker'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import type { EaAction } from './assistant'
import type { MailEa } from './useMailEa'

type Props = { action: EaAction; ea: MailEa; place: 'colleague' | 'project'; onClose: () => void }

/** Who follows up on a mail, or in which project. */
export function FollowUpDialog({ action, ea, place, onClose }: Props) {
  const { t } = useTranslation('comms')
  const people = useWorkspacePeople()
  const userId = useUserId()
  const isForPerson = place === 'colleague'
  const [chosen, setChosen] = useState<string | null>(isForPerson ? userId : null)
  const [isSaving, setSaving] = useState(false)
  const save = async () => {
    if (!chosen) return
    setSaving(true)
    try {
      await (isForPerson ? ea.createCrmFollowUp(action, chosen) : ea.createTaskFollowUp(action, chosen))
      onClose()
    } catch {
      // The failure has been told; the choice stays.
      setSaving(false)
    }
  }
  return (
    <Dialog
      size="sm"
      title={isForPerson ? t('ea.forColleague', 'Follow-up for a colleague') : t('ea.inProject', 'Task in a project')}
      text={
        isForPerson
          ? t('ea.forColleagueText', 'The task stands in their work, and at the customer where the sender is one.')
          : t('ea.inProjectText', 'The email becomes a task there.')
      }
      action={{
        label: t('ea.createTask', 'Create task'),
        onClick: () => void save(),
        loading: isSaving,
        disabled: !chosen,
      }}
      onClose={onClose}
    >
      {isForPerson ? (
        <PersonPicker label={t('ea.who', 'Who')} people={people} value={chosen} onChange={setChosen} />
      ) : (
        <ProjectPicker label={t('ea.project', 'Project')} value={chosen} onChange={setChosen} />
      )}
    </Dialog>
  )
}
