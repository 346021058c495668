import { type ReactNode, useState } from 'react'
import { copyElements } from '~/modules/canvas/commands/copyElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { isBlank } from '~/modules/canvas/commands/pages'
import { addFrames } from '~/modules/canvas/editor/pages/framePages'
import { templateLabel } from '~/modules/canvas/editor/templateOperations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tabText } from '~/packages/db/textStore'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'

type Where = 'replace' | 'after'
const whereKey = 'zorvex:template_place'
const isWhere = (text: string | null): text is Where => text === 'replace' || text === 'after'

type Given = { pages: DesignPage[]; name: string }

/** Brings pages of a template into the design. Where the open page has work on it the person says what becomes of that. */
export function useTemplatePages(onDone: () => void): { take: (given: Given) => void; question: ReactNode } {
  const editor = useCanvasEditor()
  const { design, isOpenCanvas, handleApplyTemplate, handleAddTemplatePages } = editor
  const [asked, setAsked] = useState<Given>()

  async function put({ pages, name }: Given, where: Where): Promise<void> {
    setAsked(undefined)
    goOnAtStage()
    const [first] = pages
    if (isOpenCanvas) addFrames(editor, templateLabel, await withFreshMedia(pages))
    else if (where === 'after') await handleAddTemplatePages(pages, name)
    else if (first) {
      const { elements } = copyElements(first.elements, { x: 0, y: 0 })
      const background = first.background && { ...first.background, id: crypto.randomUUID() }
      await handleApplyTemplate(elements, first.width, first.height, background)
    }
    onDone()
  }
  function take(given: Given): void {
    const open = design.store.page(design.state.get().pageId)
    const known = tabText.get(whereKey)
    if (isOpenCanvas) void put(given, 'after')
    // In the place of a blank page comes all of a template.
    else if (!open || isBlank(open)) void put(given, given.pages.length > 1 ? 'after' : 'replace')
    else if (isWhere(known)) void put(given, known)
    else setAsked(given)
  }
  const question = asked && (
    <PlaceQuestion
      count={asked.pages.length}
      onClose={() => setAsked(undefined)}
      onChoose={(where, isLasting) => {
        if (isLasting) tabText.set(whereKey, where)
        void put(asked, where)
      }}
    />
  )
  return { take, question }
}

type QuestionProps = { count: number; onClose: () => void; onChoose: (where: Where, isLasting: boolean) => void }

function PlaceQuestion({ count, onClose, onChoose }: QuestionProps) {
  const { t } = useTranslation('editor')
  const [where, setWhere] = useState<Where>('replace')
  const [isLasting, setLasting] = useState(false)
  const replaceWords = t('templates.replacePage', 'Replace this page')
  const afterWords = t('templates.addAfter', 'Add after it')
  const several = count > 1
  return (
    <Dialog
      size="sm"
      title={t('templates.hasWork', 'There is something on this page')}
      onClose={onClose}
      action={{
        label: where === 'replace' ? replaceWords : afterWords,
        onClick: () => onChoose(where, isLasting),
      }}
    >
      <div className="grid gap-4">
        <RadioGroup
          hideLabel
          label={t('templates.where', 'Where the template goes')}
          value={where}
          onChange={setWhere}
          options={[
            {
              value: 'replace',
              label: replaceWords,
              note: several
                ? t('templates.firstOnly', 'By the first page of the template. Undo brings it back.')
                : t('templates.undoable', 'Undo brings it back.'),
            },
            {
              value: 'after',
              label: afterWords,
              note: several ? t('templates.allPages', 'All {{count}} pages of the template', { count }) : undefined,
            },
          ]}
        />
        <Checkbox
          label={t('templates.dontAsk', 'Don’t ask again until I close this tab')}
          value={isLasting}
          onChange={setLasting}
        />
      </div>
    </Dialog>
  )
}
