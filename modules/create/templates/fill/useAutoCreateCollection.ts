import { comma } from '~/packages/core/languages/comma'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import type { Collection, Created, CreationStates } from './createCollection'

type Completed = Pick<Created, 'folderId' | 'projects'>

/** Makes what the form describes, says how it went, and goes on to what was made. */
export function useAutoCreateCollection(onCompleted: (completed: Completed) => void) {
  const { t } = useTranslation('studio')
  const [states, setStates] = useState<CreationStates>()
  const isOpen = useRef(true)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  const tellCreated = (collection: Collection, { projects, missing, problem }: Created) => {
    const [count, total, name] = [projects.length, collection.templates.length, collection.name]
    const again = {
      label: t('common:tryAgain', 'Try again'),
      onClick: () => void create({ ...collection, templates: missing }),
    }
    if (missing.length === 0) {
      // One that opens at once needs no news.
      if (!collection.hasOwnFolder) return
      const said = { count, collection: name }
      showToast({
        title: t('i18n.createdProjectsInCollection', 'Created {{count}} project(s) in "{{collection}}"', said),
      })
    } else if (count > 0) {
      const said = { created: count, total, collection: name }
      const title = t(
        'i18n.createdSomeProjectsInCollection',
        'Created {{created}} of {{total}} projects in "{{collection}}"',
        said,
      )
      const text = missing.map(({ content }) => content.name).join(comma())
      showToast({ kind: 'error', isBackground: true, duration: 30_000, title, text, action: again })
    } else {
      const title = t('i18n.failedToCreateAnyProjects', 'Failed to create any projects')
      showToast({ kind: 'error', isBackground: !isOpen.current, title, text: problem, action: again })
    }
  }

  async function create(collection: Collection): Promise<void> {
    if (collection.templates.length === 0) {
      const title = t('autoCreateCollectionDialog.noTemplatesSelected', 'No templates selected')
      return showToast({ kind: 'error', title })
    }
    const show = (next: CreationStates | undefined) => isOpen.current && setStates(next)
    show({})
    try {
      const { createCollection } = await import('./createCollection')
      const created = await createCollection(collection, show)
      tellCreated(collection, created)
      // What is made later, by a second try, is there without leading anybody away from where they are.
      if (created.projects.length > 0 && isOpen.current) onCompleted(created)
    } catch (error) {
      console.error('[useAutoCreateCollection]', 'Collection creation failed:', error)
      showToast({ kind: 'error', title: t('i18n.failedToCreateCollection', 'Failed to create collection') })
    } finally {
      show(undefined)
    }
  }
  return { create, isCreating: states !== undefined, states: states ?? {} }
}
