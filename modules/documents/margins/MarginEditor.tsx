import type { Editor } from '@tiptap/core'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { type MarginPlace, marginTexts, pageFieldValues } from '~/shared/writing/document/pageSettings'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { keepFocus } from '~/shared/writing/keepFocus'
import { PageFieldEditor } from './PageFieldEditor'
import { useMarginWords } from './useMarginWords'
import { ownMargin, startOfPiece, useWriteMargin } from './useWriteMargin'

type Props = { sheets: Sheet[]; width: number; margin: { page: number; place: MarginPlace } }

/** Writes the header or footer of a page where it stands. The text around rests meanwhile. */
export function MarginEditor({ sheets, width: widest, margin: { page: index, place } }: Props) {
  const { t, i18n } = useTranslation('editor')
  const { editor, name, settings, setSettings, view } = useDocumentEditor()
  const now = useObservable(settings)
  const write = useWriteMargin()
  const { fields, slots } = useMarginWords()
  const [current, setCurrent] = useState<Editor>()
  const close = () => {
    view.set({ ...view.get(), margin: undefined })
    editor.commands.focus(undefined, { scrollIntoView: false })
  }
  const sheet = sheets[index] ?? sheets[0]
  if (!sheet) return null
  const { pages, top, number } = sheet
  const page = index + 1
  const texts = marginTexts(pages.settings, place, page)
  const values = pageFieldValues({ title: name, page: number, pages: sheets.length, language: i18n.language })
  const isHeader = place === 'header'
  const attribute = `${place}Text`
  const hasSections = sheets.some((one) => one.pages.piece !== sheets[0]?.pages.piece)
  const isOwn = Boolean(editor.state.doc.maybeChild(pages.piece)?.attrs[attribute])
  const setOwn = (next: boolean) => {
    const { tr } = editor.state
    tr.setNodeAttribute(startOfPiece(editor, pages.piece), attribute, next ? ownMargin(pages, place) || '\t\t' : '')
    editor.view.dispatch(tr)
  }
  // Another text stands here once one of these changes.
  const { differentFirstPage: isFirstOther, differentOddEven: isEvenOther } = pages.settings
  const variant = `${index} ${place} ${isFirstOther} ${isEvenOther} ${isOwn}`
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- keys come from the fields within
    <div
      data-beside-text
      className="absolute inset-0 z-sticky"
      onKeyDownCapture={(event) => {
        const isInLine = event.target instanceof HTMLElement && event.target.isContentEditable
        if (event.key !== 'Escape' && !(event.key === 'Enter' && isInLine)) return
        event.preventDefault()
        event.stopPropagation()
        close()
      }}
    >
      <button
        type="button"
        tabIndex={-1}
        aria-label={t('margins.close', 'Back to the text')}
        onClick={close}
        className="absolute inset-0 size-full cursor-default bg-white/60"
      />
      <fieldset
        aria-label={isHeader ? t('margins.header', 'Header') : t('margins.footer', 'Footer')}
        className="absolute"
        style={{
          left: (widest - pages.width) / 2,
          width: pages.width,
          ...(isHeader ? { top } : { top: top + pages.height - pages.bottom }),
        }}
      >
        <div
          className="flex items-center border-[#2843dc] bg-white"
          style={{
            height: isHeader ? pages.top : pages.bottom,
            paddingInline: `${pages.left}px ${pages.right}px`,
            ...(isHeader ? { borderBottom: '1px dashed #2843dc' } : { borderTop: '1px dashed #2843dc' }),
          }}
        >
          <div key={variant} className="grid w-full grid-cols-3 gap-4 text-[12px]/4 text-[#121a2b]">
            {slots.map((label, slot) => (
              <PageFieldEditor
                key={label}
                label={label}
                value={texts[slot] ?? ''}
                values={values}
                isFirst={slot === 0}
                className={`cursor-text rounded-xs px-1 ring-1 ring-[#c5c3bf] focus-within:ring-[#2843dc] ${['', 'text-center', 'text-end'][slot]}`}
                onEnter={setCurrent}
                onChange={(text) =>
                  write({ place, page, pages, texts: texts.map((before, at) => (at === slot ? text : before)) })
                }
              />
            ))}
          </div>
        </div>
        <div
          className="absolute start-1/2 flex w-max max-w-full -translate-x-1/2 flex-wrap items-center gap-x-4 gap-y-2 rounded-lg border bg-popover px-3 py-2 text-popover-foreground shadow-md rtl:translate-x-1/2"
          style={isHeader ? { top: '100%', marginTop: 8 } : { bottom: '100%', marginBottom: 8 }}
        >
          <div className="flex items-center gap-1" {...keepFocus}>
            {fields.map(({ field, label }) => (
              <Button
                key={field}
                size="xs"
                variant="ghost"
                onClick={() => current?.chain().focus().insertContent(`{{${field}}}`).run()}
              >
                {label}
              </Button>
            ))}
          </div>
          <Checkbox
            label={t('margins.differentFirst', 'Different first page')}
            value={now.differentFirstPage}
            onChange={(differentFirstPage) => setSettings({ ...now, differentFirstPage })}
          />
          <Checkbox
            label={t('margins.differentEven', 'Different even pages')}
            value={now.differentOddEven}
            onChange={(differentOddEven) => setSettings({ ...now, differentOddEven })}
          />
          {hasSections && <Checkbox label={t('margins.own', 'Only in this section')} value={isOwn} onChange={setOwn} />}
          <Button size="xs" variant="primary" onClick={close}>
            {t('margins.done', 'Done')}
          </Button>
        </div>
      </fieldset>
    </div>
  )
}
