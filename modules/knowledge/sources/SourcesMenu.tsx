/*
 * Opens a source by putting its name into useOpenSource, from where SourceDialogs picks the
 * matching dialog. The names given to open must therefore be the ones compared there: 'files', for
 * one, leads to LibraryDialog. A name that is neither compared there nor known to isDrive shows
 * nothing.
 */
import { BookOpenText, Files, Globe, Import, NotebookText } from 'lucide-react'
import { driveEntries } from '~/modules/files/services/drives/driveEntries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { useOpenSource } from './useOpenSource'

/** Where things can be brought in from, beside the button that adds them. */
export function SourcesMenu() {
  const { t } = useTranslation('kb')
  const [, open] = useOpenSource()
  return (
    <DropdownMenu
      align="end"
      trigger={<Button icon={Import}>{t('sources.import', 'Import')}</Button>}
      entries={[
        { label: t('sources.website', 'Website'), icon: Globe, onSelect: () => open('website') },
        { label: 'Confluence', icon: BookOpenText, onSelect: () => open('confluence') },
        { label: 'Notion', icon: NotebookText, onSelect: () => open('notion') },
        'line',
        ...driveEntries(open),
        'line',
        { label: t('sources.library', 'Folder from Files'), icon: Files, onSelect: () => open('files') },
      ]}
    />
  )
}
