/*
 * Collects what a recording needs before it begins, namely the mode, the template, an optional
 * client and the consent, and hands it to startRecording. The chosen client goes into the consent
 * query, whose answer decides whether a consent control is shown and whether the start button
 * works. After a start the dialog closes if the answer is true; a thrown error becomes a sentence
 * shown in the dialog, which stays open.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import { startRecording } from '~/modules/meetings/services/recorder/recorder'
import type { RecorderMode } from '~/modules/meetings/services/recorder/recorderState'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { canMixCamera } from '~/shared/recording/compositeVideo'
import { canRecordFilm } from '~/shared/recording/recordFilm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import type { Option } from '~/shared/ui/options'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { ClientConsent } from '~/modules/meetings/notes/consent/ClientConsent'
import { recordingConsentQuery } from '~/modules/meetings/services/recorder/recordingConsent'
import { notesProfileQuery } from '~/modules/meetings/notes/profile/profileData'
import { TemplatePicker } from '~/modules/meetings/notes/TemplatePicker'

/** What to record, for which kind of notes, and whether everybody has agreed. */
export function RecordDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('notes')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const { profile } = useProfile(userId)
  const { canAccess } = useModuleAccess()
  const own = useQuery(notesProfileQuery(userId)).data
  const [mode, setMode] = useState<RecorderMode>('audio')
  // Undefined means that nothing was chosen yet, so the default from the notes profile can still
  // take effect when it arrives late.
  const [template, setTemplate] = useState<string>()
  const [client, setClient] = useState<Option | null>(null)
  // Counts only while no client is chosen; with a client the answer of the consent query decides.
  const [isAgreed, setAgreed] = useState(false)
  const [problem, setProblem] = useState<string>()
  const [isStarting, setStarting] = useState(false)
  const consent = useQuery(recordingConsentQuery(userId, client?.value ?? null))
  // Until an answer is there, or if the query fails, consent counts as required, so the start
  // stays locked instead of opening too early.
  const isRequired = consent.data?.consentRequired ?? true
  // With a client only a hasConsent of exactly true will do, so the undefined of a running query
  // does not pass. Without a client the tick is enough. For example, consentRequired true, no
  // client and no tick give false, and the button is disabled; consentRequired false gives true
  // whatever the rest says.
  const isAllowed = !isRequired || (client ? consent.data?.hasConsent === true : isAgreed)
  // Worked out at each render instead of being copied into state, so a choice of the person wins
  // over the default, and the default over null, in whatever order they arrive.
  const templateId = template ?? own?.settings?.default_template_id ?? null

  const start = async () => {
    setStarting(true)
    setProblem(undefined)
    try {
      const who = client ? { client: { id: client.value, name: client.label } } : {}
      const userName = profile?.display_name || profile?.email || t('me', 'Me')
      // A false answer is not treated as an error: the dialog stays open without a message and
      // keeps what was chosen.
      if (await startRecording({ mode, workspaceId, userId, userName, templateId, ...who })) onClose()
    } catch (error) {
      console.warn('[recorder]', error)
      // These are the names that browsers give when a device is missing or cannot be opened. Any
      // other name ends in the advice about permission.
      const { name } = error as Error
      setProblem(
        name === 'NotFoundError'
          ? t('noDevice', 'No microphone or camera was found on this device.')
          : name === 'NotReadableError'
            ? t('busyDevice', 'Another program is using the microphone or the camera.')
            : t('refusedDevice', 'Allow the microphone for this page in the settings of your browser.'),
      )
    } finally {
      // Reached after success and failure alike, so that the button can be pressed again after an
      // error.
      setStarting(false)
    }
  }
  // The choices depend on the browser: without canRecordFilm only audio is offered, and
  // screen_camera needs canMixCamera as well. ClientConsent has the client's id as its key, so
  // choosing another client mounts a new one and no state of the former is carried over.
  return (
    <Dialog
      title={t('recordTitle', 'Record a conversation')}
      onClose={onClose}
      action={{
        label: t('startRecording', 'Start recording'),
        onClick: () => void start(),
        loading: isStarting,
        disabled: !isAllowed,
      }}
    >
      <div className="grid gap-4">
        <RadioGroup<RecorderMode>
          label={t('what', 'What to record')}
          value={mode}
          onChange={setMode}
          options={[
            {
              value: 'audio',
              label: t('mode.audio', 'The talk'),
              note: t('mode.audioNote', 'What the microphone of this device hears'),
            },
            ...(canRecordFilm()
              ? [
                  {
                    value: 'screen' as const,
                    label: t('mode.screen', 'The screen'),
                    note: t('mode.screenNote', 'With its sound and your voice'),
                  },
                ]
              : []),
            ...(canRecordFilm() && canMixCamera()
              ? [
                  {
                    value: 'screen_camera' as const,
                    label: t('mode.camera', 'Screen and camera'),
                    note: t('mode.cameraNote', 'With your face at the corner'),
                  },
                ]
              : []),
          ]}
        />
        <TemplatePicker
          label={t('template.label', 'Kind of notes')}
          value={templateId}
          recommendedVertical={own?.config?.industry_vertical}
          onChange={setTemplate}
        />
        {canAccess('crm') && (
          <ContactPicker
            label={t('client', 'Session with a client')}
            help={t('clientHelp', 'Leave this empty for talks among colleagues')}
            value={client}
            onChange={setClient}
          />
        )}
        {isRequired &&
          (client ? (
            <ClientConsent key={client.value} contactId={client.value} consent={consent.data} />
          ) : (
            <Checkbox
              label={t('everybodyAgrees', 'Everybody here knows that I record, and agrees')}
              value={isAgreed}
              onChange={setAgreed}
            />
          ))}
        {problem && <Problem>{problem}</Problem>}
      </div>
    </Dialog>
  )
}
