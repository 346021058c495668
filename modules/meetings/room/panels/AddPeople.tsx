import { useMutation } from '@tanstack/react-query'
import { GuestPicker } from '~/modules/calendar/services/form/GuestList'
import { useCall } from '~/modules/meetings/services/call/callState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { showToast } from '~/shared/ui/showToast'

type Guests = { invitedMemberIds?: string[]; inviteeEmails?: string[] }
const nobody = { invitedMemberIds: [], inviteeEmails: [] }

/** Asks somebody to a meeting that goes on, by name or address. They are told at once, and come in without knocking. */
export function AddPeople() {
  const { t } = useTranslation('meeting')
  const meetingId = useCall((call) => call.meetingId)
  const add = useMutation({
    mutationFn: async ({ invitedMemberIds: p_people = [], inviteeEmails: p_emails = [] }: Guests) => {
      await backendClient.rpc('add_to_meeting', { p_meeting_id: meetingId, p_people, p_emails }).throwOnError()
    },
    onSuccess: () => showToast({ title: t('peopleAdded', 'Invitation sent') }),
    meta: { failureTitle: t('peopleNotAdded', 'Failed to send meeting invites') },
  })
  return (
    <section aria-label={t('addPeople', 'Add people')} className="grid gap-1.5 px-4 pb-3">
      <h3 className="text-xs font-medium text-muted-foreground">{t('addPeople', 'Add people')}</h3>
      <GuestPicker values={nobody} onChange={(guests) => add.mutate(guests)} />
    </section>
  )
}
