/*
 * Greets a person who has not used meeting notes before, asks for the profile and offers ways to
 * begin. On opening it calls noteAsked for the user. From there the paths part: saving the profile
 * leads to the overview, an upload leads to the list of recordings, and recording stays on this
 * page with a changed query string. The profile is not a condition for the other ways, which can
 * be used without saving it.
 */
import { Bot, type LucideIcon, Mic, Upload } from 'lucide-react'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFiles } from '~/shared/files/chooseFile'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { showToast } from '~/shared/ui/showToast'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'
import { RecordButton } from '~/modules/meetings/notes/recording/RecordButton'
import { mediaKinds, uploadRecordings } from '~/modules/meetings/notes/recording/uploadRecordings'
import { noteAsked } from './profileData'
import { ProfileForm } from './ProfileForm'

/** The first visit: which rules apply, and how to begin. */
export function NotesWelcomeScreen() {
  const { t } = useTranslation('notes')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  // Runs on mount and again if the user changes. The void matters: an effect may return nothing
  // but a cleanup function, and the result of noteAsked must not be taken for one.
  useEffect(() => void noteAsked(userId), [userId])
  // Opens the file chooser for the kinds in mediaKinds. What follows happens in the callback, so
  // the page is left only after files were handed over, not on the click itself.
  const upload = () =>
    chooseFiles(mediaKinds, (files) => {
      // Not awaited: the person moves on to the recordings at once. The template is null because
      // none can be picked on this page.
      uploadRecordings(files, { workspaceId, userId, templateId: null })
      void navigate(notesAddress)
    })
  return (
    <Page
      title={t('nav:meetingNotes', 'Meeting notes')}
      width="form"
      path={<BackToList href={notesAddress} />}
      actions={<RecordButton />}
    >
      <FormSection
        columns={1}
        title={t('welcome.title', 'Record talks, and read what was said and promised')}
        text={t('welcome.text', 'Two answers are enough to know which rules apply to your recordings.')}
      >
        <ProfileForm
          action={t('welcome.save', 'Save')}
          onSaved={() => {
            // The toast is raised before leaving, as navigating takes this screen and its form
            // away.
            showToast({ title: t('welcome.saved', 'Onboarding complete! Welcome aboard.') })
            void navigate('/intelligence/live/overview')
          }}
        />
      </FormSection>
      <FormSection columns={1} title={t('welcome.begin', 'Three ways to begin')}>
        <ul className="divide-y rounded-lg border bg-card">
          <Way
            icon={Mic}
            title={t('welcome.record', 'Record')}
            text={t('welcome.recordText', 'A talk at the table, your screen, or screen and camera')}
          >
            <Button onClick={() => void navigate('?record')}>{t('record', 'Record')}</Button>
          </Way>
          <Way
            icon={Upload}
            title={t('welcome.upload', 'Upload')}
            text={t('welcome.uploadText', 'Sound or video that you have already')}
          >
            <Button onClick={upload}>{t('uploadFile', 'Upload')}</Button>
          </Way>
          <Way
            icon={Bot}
            title={t('welcome.meeting', 'AI notes in a meeting')}
            text={t(
              'welcome.meetingText',
              'Press “AI notes” in any meeting here. Everybody there reads that it is recorded',
            )}
          />
        </ul>
      </FormSection>
    </Page>
  )
}

/**
 * Children hold the button of a way and may be left out: the one for meetings has none, since it
 * is started inside the meeting and not from here.
 */
type WayProps = { icon: LucideIcon; title: string; text: string; children?: React.ReactNode }

/**
 * The icon is renamed with a capital letter because JSX takes a lower-case tag for an HTML
 * element. It is hidden from screen readers, as the title beside it already says the same.
 */
const Way = ({ icon: Icon, title, text, children }: WayProps) => (
  <li className="flex items-center gap-3 px-4 py-3">
    <span className="grid size-9 shrink-0 place-items-center rounded-md bg-muted text-muted-foreground">
      <Icon size={18} aria-hidden />
    </span>
    <span className="min-w-0 flex-1 text-sm">
      <span className="block font-medium">{title}</span>
      <span className="block text-muted-foreground">{text}</span>
    </span>
    {children}
  </li>
)
