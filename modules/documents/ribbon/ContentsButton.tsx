import { ChevronDown, TableOfContents } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { insertListing } from '~/modules/documents/schema/references/insertReferences'
import { refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { RibbonButton } from './RibbonButton'
import { RibbonPopover } from './RibbonPopover'

const contents = finderOf('tableOfContents')

/** Puts the contents of the text into it, or changes those that it has. */
export function ContentsButton() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const listed = useTextPart(editor, ({ doc }) => contents(doc)[0]?.node)
  const title = listed ? String(listed.attrs.title) : t('contents.title', 'Contents')
  const levels = listed ? Number(listed.attrs.levels) : 3
  const change = (attrs: { title?: string; levels?: number }) => {
    const { tr } = editor.state
    for (const { position } of contents(tr.doc))
      for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(position, name, value)
    editor.view.dispatch(tr)
    refreshReferences(editor)
  }
  if (!listed) {
    return (
      <RibbonButton
        icon={TableOfContents}
        label={t('contents.title', 'Contents')}
        title={t('contents.insert', 'List the headings with their pages')}
        onClick={() => insertListing(editor, 'tableOfContents', { title, levels })}
      />
    )
  }
  return (
    <RibbonPopover icon={TableOfContents} label={t('contents.title', 'Contents')} caret={ChevronDown}>
      {(close) => (
        <div className="grid w-64 gap-4">
          <TextField
            label={t('contents.heading', 'Title')}
            value={title}
            onChange={(next) => change({ title: next })}
          />
          <Select
            label={t('contents.levels', 'Lists headings down to')}
            value={String(levels)}
            onChange={(level) => change({ levels: Number(level) })}
            options={[1, 2, 3, 4].map((level) => ({
              value: String(level),
              label: t('caption.headingLevel', 'Heading {{level}}', { level }),
            }))}
          />
          <Button
            size="sm"
            onClick={() => {
              close()
              refreshReferences(editor)
              editor.commands.focus()
            }}
          >
            {t('contents.update', 'Update now')}
          </Button>
        </div>
      )}
    </RibbonPopover>
  )
}
