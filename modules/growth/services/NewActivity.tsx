import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { useCaller } from '~/shared/records/useCaller'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import { useToday } from '~/shared/ui/useToday'
import { useTextDraft } from '~/shared/writing/comments/useCommentDraft'
import { callPartner, logManualCall } from '~/modules/phones/services/calls/logManualCall'
import { useAssignedPhoneNumbers } from '~/modules/phones/services/calls/phoneNumbers'
import { useCrmRights } from '~/shared/customers/useCrmRights'

type Props = { contactId?: string; companyId?: string | null; dealId?: string }

/** Above the history of a customer: what somebody noted, or said on the phone, on its day. It is kept here until it is saved. */
export function NewActivity({ contactId, companyId, dealId }: Props) {
  const { t } = useTranslation('crm')
  const { canEdit } = useCrmRights()
  const caller = useCaller()
  const queryClient = useQueryClient()
  const today = useToday()
  const { numbers } = useAssignedPhoneNumbers()
  const place = `zorvex:activity:${useUserId()}:${dealId ?? contactId ?? companyId}`
  const [text, setText, forget] = useTextDraft(place)
  const [type, setType] = useState<'note' | 'call'>('note')
  const [direction, setDirection] = useState<'outbound' | 'inbound'>('outbound')
  const [day, setDay] = useState<string | null>(today)
  /** Tried again after a lost answer, it is still the same one. */
  const [id, setId] = useState(() => crypto.randomUUID())
  const save = useMutation({
    mutationFn: async (written: string) => {
      // Of today it is the moment, so that it stands in its place. Another day has no hour: there it stands around noon.
      const past = day && day !== today ? day : undefined
      const at = past ? new Date(`${past}T12:00:00`) : new Date()
      const { workspaceId } = caller()
      if (type === 'call') {
        const whom = { ...(await callPartner(contactId, companyId)), dealId }
        const call = { direction, status: 'completed', durationMinutes: null, summary: written, day: past } as const
        return logManualCall(workspaceId, whom, numbers, { ...call, occurredAt: at }, id)
      }
      const row = {
        id,
        workspace_id: workspaceId,
        activity_type: type,
        description: written,
        contact_id: contactId ?? null,
        company_id: companyId ?? null,
        deal_id: dealId ?? null,
        activity_date: at.toISOString(),
        ...(past && { metadata: { day: past } }),
      }
      await backendClient.from('hub_crm_activities').upsert(row).throwOnError()
    },
    onSuccess: (_, sent) => {
      forget(sent)
      setDay(today)
      setDirection('outbound')
      setId(crypto.randomUUID())
      for (const name of ['crm-activities', 'entity-activities', 'contacts', 'calls-list', 'call-counts'])
        void queryClient.invalidateQueries({ queryKey: [name] })
    },
    meta: { failureTitle: t('activity.notSaved', 'This could not be saved') },
  })
  if (!canEdit) return null
  const isCall = type === 'call'
  return (
    <section aria-label={t('activity.new', 'Note or call')} className="mb-6">
      <Textarea
        hideLabel
        rows={text ? 3 : 1}
        label={isCall ? t('activity.aboutCall', 'What was said on the phone') : t('activity.write', 'Write a note')}
        placeholder={
          isCall ? t('activity.aboutCall', 'What was said on the phone') : t('activity.write', 'Write a note')
        }
        value={text}
        onChange={setText}
      />
      <div className="mt-2 flex flex-wrap items-center gap-2">
        <Tabs
          variant="segmented"
          label={t('activity.new', 'Note or call')}
          value={type}
          onChange={setType}
          tabs={[
            { value: 'note', label: t('activity.note', 'Note') },
            { value: 'call', label: t('activity.call', 'Call') },
          ]}
        />
        {text.trim() && (
          <>
            {isCall && (
              <span className="w-36">
                <Select
                  hideLabel
                  label={t('calls:log.direction', 'Who called')}
                  value={direction}
                  onChange={setDirection}
                  options={[
                    { value: 'outbound', label: t('calls:outgoing', 'Outgoing') },
                    { value: 'inbound', label: t('calls:incoming', 'Incoming') },
                  ]}
                />
              </span>
            )}
            <span className="w-40">
              <DatePicker hideLabel label={t('activity.day', 'Day')} max={today} value={day} onChange={setDay} />
            </span>
            <span className="flex-1" />
            <Button variant="primary" loading={save.isPending} onClick={() => save.mutate(text.trim())}>
              {isCall ? t('activity.saveCall', 'Save call') : t('activity.saveNote', 'Save note')}
            </Button>
          </>
        )}
      </div>
    </section>
  )
}
