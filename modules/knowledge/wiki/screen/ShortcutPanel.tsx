import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Kbd } from '~/shared/ui/Kbd'

/** What one types for what. */
export function ShortcutPanel({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('kb')
  const groups: [string, [string, string][]][] = [
    [
      t('wiki.keysStart', 'At the start of a line'),
      [
        ['#', t('wiki.heading1', 'Heading 1')],
        ['##', t('wiki.heading2', 'Heading 2')],
        ['###', t('wiki.heading3', 'Heading 3')],
        ['-', t('wiki.bulletedList', 'Bulleted list')],
        ['1.', t('wiki.numberedList', 'Numbered list')],
        ['[]', t('wiki.checklist', 'Checklist')],
        ['>', t('wiki.quote', 'Quote')],
        ['```', t('wiki.code', 'Code')],
        ['---', t('wiki.divider', 'Divider')],
      ],
    ],
    [
      t('wiki.keysText', 'In the text'),
      [
        ['/', t('wiki.keyBlocks', 'All kinds of blocks')],
        ['@', t('wiki.keyMention', 'Mention a page, a person or a group')],
        ['⌘B', t('writing:bold', 'Bold')],
        ['⌘I', t('writing:italic', 'Italic')],
        ['⌘U', t('writing:underline', 'Underline')],
        ['⌘E', t('wiki.inlineCode', 'Code')],
        ['⌘K', t('wiki.keyLink', 'Link on the selected text')],
        ['⌘Z', t('common:undo', 'Undo')],
        ['⌘⇧Z', t('common:redo', 'Redo')],
      ],
    ],
    [
      t('wiki.keysBlocks', 'Blocks'),
      [
        ['Tab', t('wiki.indent', 'Indent')],
        ['⇧Tab', t('wiki.outdent', 'Outdent')],
        ['⌥⇧↑', t('wiki.moveUp', 'Move up')],
        ['⌥⇧↓', t('wiki.moveDown', 'Move down')],
        ['Esc', t('wiki.keyChoose', 'Select the whole block')],
        ['⌘↵', t('wiki.keyTick', 'Check off')],
      ],
    ],
  ]
  return (
    <Dialog title={t('wiki.keys', 'Keys')} onClose={onClose}>
      <div className="grid gap-6 pb-2 sm:grid-cols-2">
        {groups.map(([title, keys]) => (
          <section key={title}>
            <h3 className="mb-2 text-sm font-semibold">{title}</h3>
            <dl className="grid gap-1.5 text-sm">
              {keys.map(([key, what]) => (
                <div key={key} className="flex items-center justify-between gap-4">
                  <dt className="text-muted-foreground">{what}</dt>
                  <dd>
                    <Kbd keys={key} />
                  </dd>
                </div>
              ))}
            </dl>
          </section>
        ))}
      </div>
    </Dialog>
  )
}
