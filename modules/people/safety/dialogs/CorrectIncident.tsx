import type { Incident } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { IncidentFields, useIncidentForm, writtenIncident } from './IncidentFields'

/** Puts right what was reported, such as a wrong day. The log keeps what stood there before. */
export function CorrectIncident({ incident, onClose }: { incident: Incident; onClose: () => void }) {
  const { t } = useTranslation('common')
  const form = useIncidentForm(incident)
  const { change } = useRows('plotvex_incidents')
  const save = () => change.mutate({ id: incident.id, changes: writtenIncident(form.values) }, { onSuccess: onClose })
  return (
    <Dialog
      title={incident.title}
      onClose={onClose}
      action={{
        label: t('saveChanges', 'Save changes'),
        loading: change.isPending,
        onClick: () => form.check() && save(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        <IncidentFields form={form} />
      </div>
    </Dialog>
  )
}
