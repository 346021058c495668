import { BookOpenText, Files, Globe, Import, NotebookText } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { isDrive } from '~/modules/files/services/drives/driveNames'
import { driveEntries } from '~/modules/files/services/drives/driveEntries'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

const ImportWebsiteDialog = promptPart(() =>
  import('./website/ImportWebsiteDialog').then((file) => file.ImportWebsiteDialog),
)
const ConfluenceDialog = promptPart(() => import('./wikis/ConfluenceDialog').then((file) => file.ConfluenceDialog))
const NotionDialog = promptPart(() => import('./wikis/NotionDialog').then((file) => file.NotionDialog))
const LibraryDialog = promptPart(() => import('./LibraryDialog').then((file) => file.LibraryDialog))
const DriveSource = promptPart(() => import('./DriveSource').then((file) => file.DriveSource))

/** Which source is open stands in the address, so that whoever agrees at a service comes back to it. */
function useOpenSource(): [source: string | null, open: (source: string | null) => void] {
  const [params, setParams] = useSearchParams()
  const open = (source: string | null) =>
    setParams(
      (before) => {
        if (source) before.set('from', source)
        else before.delete('from')
        return before
      },
      { replace: true },
    )
  return [params.get('from'), open]
}

/** Brings things into the knowledge base from where they are already. The record is the open folder of documents. */
export function SourcesMenu({ recordId }: { recordId: string }) {
  const { t } = useTranslation('kb')
  const [source, open] = useOpenSource()
  const close = () => open(null)
  return (
    <>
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
      {source === 'website' && <ImportWebsiteDialog open onOpenChange={close} />}
      {source === 'confluence' && <ConfluenceDialog onClose={close} />}
      {source === 'notion' && <NotionDialog onClose={close} />}
      {source === 'files' && <LibraryDialog folderId={recordId || null} onClose={close} />}
      {isDrive(source) && <DriveSource drive={source} folderId={recordId || null} onClose={close} />}
    </>
  )
}
