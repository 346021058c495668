import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { PublishPanel } from './PublishPanel'
import type { PublishedProject } from './usePublishing'

/** The main button of the website editor. What is online is what was saved, so that happens first. */
export function PublishButton({ project, saving }: { project: PublishedProject; saving: Saving }) {
  const { t } = useTranslation('sites')
  const [isOpen, setOpen] = useState(false)
  const isDirty = usePart(saving.persistence.state, (state) => state.isDirty)
  return (
    <>
      <Button variant="primary" onClick={() => setOpen(true)}>
        {t('publish.now', 'Publish')}
      </Button>
      {isOpen && (
        <Dialog title={t('publish.title', 'Publish “{{name}}”', { name: project.name })} onClose={() => setOpen(false)}>
          <PublishPanel project={project} isChanged={isDirty} save={() => saving.saveDocument('manual')} />
        </Dialog>
      )}
    </>
  )
}
