import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PlatformAnnouncement } from '~/shared/announcements/announcements'
import { buildPreviewAnnouncement } from '~/shared/announcements/buildPreviewAnnouncement'
import { useForm } from '~/shared/records/useForm'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useNow } from '~/shared/ui/useNow'
import { announcementToForm, formToRow, spanOf, stateOfAnnouncement } from './announcementForm'
import { AnnouncementFields } from './AnnouncementFields'
import { AnnouncementPreview } from './AnnouncementPreview'
import { announcementQuery } from './announcementsData'
import { useAnnouncementActions } from './useAnnouncementActions'

const list = '/super-admin/announcements'

/** An announcement is written here, beside how people will see it. */
export function AnnouncementScreen() {
  const { t } = useTranslation('admin')
  const { id = '' } = useParams()
  const isNew = id === 'new'
  const query = useQuery(announcementQuery(isNew ? '' : id))
  if (isNew) return <Editor />
  return (
    <QueryView query={query} errorTitle={t('announcements.oneFailed', 'This announcement could not be loaded')}>
      {([announcement]) =>
        announcement ? (
          <Editor key={announcement.id} announcement={announcement} />
        ) : (
          <Page
            title={t('announcements.missing', 'This announcement no longer exists')}
            path={<BackToList href={list} />}
          >
            {null}
          </Page>
        )
      }
    </QueryView>
  )
}

function Editor({ announcement }: { announcement?: PlatformAnnouncement }) {
  const { t } = useTranslation('admin')
  const navigate = useNavigate()
  const now = useNow()
  const [id] = useState(() => announcement?.id ?? crypto.randomUUID())
  const state = announcement ? stateOfAnnouncement(announcement, now) : 'draft'
  const form = useForm(
    () => announcementToForm(announcement),
    ({ title, cta_text, cta_url, ...times }) => {
      const { starts_at, ends_at } = spanOf(times)
      const isOver = ends_at !== null && state !== 'over' && ends_at <= now.toISOString()
      return {
        title: !title.trim() && t('announcements.untitled', 'Enter a title'),
        cta_url: cta_text.trim() && !cta_url.trim() && t('announcements.noLink', 'Enter where the link leads'),
        endDay:
          starts_at && ends_at && ends_at <= starts_at
            ? t('announcements.endsFirst', 'It would end before it starts')
            : isOver && t('announcements.endsNow', 'This time has already passed'),
      }
    },
  )
  const [kept, setKept] = useState(form.values)
  const { save, end } = useAnnouncementActions()
  const row = formToRow(form.values, now)

  const store = async (isDraft: boolean) => {
    if (!form.check()) return
    const isClosed = state === 'live' && announcement?.display_mode === 'site_down'
    const closesAll = !isDraft && !isClosed && row.display_mode === 'site_down'
    const isMeant =
      !closesAll ||
      (await askToConfirm({
        title: t('announcements.closeAsk', 'Close the application for everybody chosen here?'),
        text: t('announcements.closeText', 'Nobody can work until you end it. This console stays open.'),
        action: t('announcements.close', 'Close it'),
        danger: true,
      }))
    if (!isMeant) return
    const stored = { id, isNew: !announcement, row: formToRow(form.values), isDraft }
    await save.mutateAsync(stored).then(
      () => {
        setKept(form.values)
        // The question about leaving has to be gone first.
        setTimeout(() => void navigate(`${list}/${id}`, { replace: true }))
      },
      () => {},
    )
  }
  return (
    <Page
      title={announcement?.title ?? t('announcements.new', 'New Announcement')}
      path={<BackToList href={list} />}
      actions={
        state === 'draft' ? (
          <>
            <Button loading={save.isPending} onClick={() => store(true)}>
              {t('announcements.saveDraft', 'Save draft')}
            </Button>
            <Button variant="primary" loading={save.isPending} onClick={() => store(false)}>
              {t('announcements.publish', 'Publish')}
            </Button>
          </>
        ) : (
          <>
            {state !== 'over' && (
              <Button
                loading={end.isPending}
                onClick={() =>
                  end.mutateAsync(id).then(
                    () => void navigate(list),
                    () => {},
                  )
                }
              >
                {t('announcements.endNow', 'End now')}
              </Button>
            )}
            <Button variant="primary" loading={save.isPending} onClick={() => store(false)}>
              {t('announcements.save', 'Save')}
            </Button>
          </>
        )
      }
    >
      <LeaveQuestion isChanged={JSON.stringify(form.values) !== JSON.stringify(kept)} isSaving={save.isPending} />
      <div className="grid items-start gap-8 pt-2 lg:grid-cols-2">
        <AnnouncementFields form={form} />
        <div className="lg:sticky lg:top-2">
          <AnnouncementPreview announcement={buildPreviewAnnouncement({ ...row, title: row.title || undefined })} />
        </div>
      </div>
    </Page>
  )
}
