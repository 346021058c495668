/*
 * Opens the publishing dialog over the website editor. A click stores what website.read() returns,
 * and that one value both keeps the dialog open and is what the panel checks, so clearing it
 * closes the dialog. The panel gets a save function to call before publishing, and a way back to
 * the places it names.
 */
import { Suspense, useState } from 'react'
import type { Website } from '~/modules/websites/content/website'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { goToLeft } from '~/shared/builder/goToLeft'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { PublishedProject } from './usePublishing'

/**
 * The panel is imported when it is first drawn, so the editor starts without it; the Suspense
 * below shows a skeleton meanwhile.
 */
const PublishPanel = lazyPart(() => import('./PublishPanel').then((file) => file.PublishPanel))

/** The main button of the website editor. What is online is what was saved, so that happens first. */
export function PublishButton({ project, saving }: { project: PublishedProject; saving: Saving }) {
  const { t } = useTranslation('sites')
  const website = useWebsite()
  const editor = usePageEditor()
  /** As it stood when somebody asked to publish it. */
  const [site, setSite] = useState<Website>()
  const close = () => setSite(undefined)
  // The dialog closes first, then the page is shown, and only then is the place on it looked up.
  // Place 0 is a real one, hence the comparison with undefined.
  const goTo = (page: string, at?: number) => {
    close()
    website.show(page)
    if (at !== undefined) goToLeft(editor, at)
  }
  // Followed live while the dialog is open, unlike the site, which stays as it was read at the
  // click.
  const isDirty = usePart(saving.persistence.state, (state) => state.isDirty)
  return (
    <>
      <Button variant="primary" onClick={() => setSite(website.read())}>
        {t('publish.now', 'Publish')}
      </Button>
      {site && (
        <Dialog title={t('publish.title', 'Publish “{{name}}”', { name: project.name })} onClose={close}>
          <Suspense fallback={<Skeleton rows={4} />}>
            <PublishPanel
              project={project}
              isChanged={isDirty}
              save={() => saving.saveDocument('manual')}
              open={{ site, onGo: goTo }}
            />
          </Suspense>
        </Dialog>
      )}
    </>
  )
}
