import type { Editor, EditorConfig } from 'grapesjs'
import { useEffect, useEffectEvent, useImperativeHandle, useRef, type Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'
import { sanitizeDocumentHtml } from '~/shared/markup/cleanMarkup'
import { markBlocks, markStyle, unmarkBlocks } from './blockMarks'
import { startBuilder } from './startBuilder'

export type BuiltPage = { html: string; project: Json }
export type BuilderHandle = { read: () => BuiltPage | undefined; undo: () => void; redo: () => void }

type Block = { id: string; label: string; content: string }
type Props = {
  ref: Ref<BuilderHandle>
  /** What people change. It is cleaned before it is opened. */
  html: string
  /** How it looks: style sheets that stay as they are. */
  css: string
  /** Of the element around it, by which the style sheets know it. */
  className?: string
  /** What can be added. */
  blocks: Block[]
  onReady?: () => void
  onChange?: () => void
}

/** The builder takes the upper margin of a page away. */
const frameStyle = `${markStyle}body{margin:0;background:#fff}.zorvex-doc::before{content:'';display:block;height:52px}`

/** The ends of blocks are no parts that somebody moves or deletes. */
function keepMarks(editor: Editor): void {
  const isFixed = { layerable: false, selectable: false, hoverable: false, editable: false }
  editor.Components.addType('block-mark', {
    isComponent: (element) => (element.closest?.('.block-mark') ? { type: 'block-mark' } : undefined),
    model: { defaults: { ...isFixed, draggable: false, removable: false, copyable: false } },
  })
}

/** Changes the markup of a page by hand: one clicks on what is there, types, moves and styles it. */
export default function PageBuilder({ ref, html, css, className = '', blocks, onReady, onChange }: Props) {
  const { t } = useTranslation('builder')
  const [stage, shelf, styles, layers] = [
    useRef<HTMLDivElement>(null),
    useRef<HTMLDivElement>(null),
    useRef<HTMLDivElement>(null),
    useRef<HTMLDivElement>(null),
  ]
  const editor = useRef<Editor>(undefined)
  const tellReady = useEffectEvent(() => onReady?.())
  const tellChange = useEffectEvent(() => onChange?.())
  const begin = useEffectEvent(async (isGone: () => boolean) => {
    const settings = (): EditorConfig => ({
      plugins: [keepMarks],
      components: sanitizeDocumentHtml(markBlocks(html)),
      canvas: { frameStyle: css + frameStyle },
      blockManager: {
        appendTo: shelf.current ?? undefined,
        blocks: blocks.map((block) => ({ ...block, select: true })),
      },
      layerManager: { appendTo: layers.current ?? undefined },
      selectorManager: { componentFirst: true, custom: true },
      styleManager: {
        appendTo: styles.current ?? undefined,
        sectors: [
          {
            name: t('simple.text', 'Text'),
            open: true,
            buildProps: ['font-size', 'font-weight', 'line-height', 'color', 'text-align'],
          },
          { name: t('simple.space', 'Space'), open: false, buildProps: ['padding', 'margin', 'width', 'height'] },
          {
            name: t('simple.ground', 'Ground and edge'),
            open: false,
            buildProps: ['background-color', 'border', 'border-radius'],
          },
        ],
      },
    })
    const made = await startBuilder(() => (isGone() ? null : stage.current), settings)
    if (!made) return
    editor.current = made
    made.on('load', () => {
      made.getWrapper()?.addClass(className.split(' ').filter(Boolean))
      made.UndoManager.clear()
      made.on('update', tellChange)
      tellReady()
    })
  })
  useEffect(() => {
    let isGone = false
    void begin(() => isGone)
    return () => {
      isGone = true
      editor.current?.destroy()
      editor.current = undefined
    }
  }, [])
  useImperativeHandle(ref, () => ({
    read() {
      const made = editor.current
      if (!made) return undefined
      const inner = made.getWrapper()?.getInnerHTML() ?? ''
      const own = made.getCss({ avoidProtected: true, onlyMatched: true }) ?? ''
      const project: Json = JSON.parse(JSON.stringify(made.getProjectData()))
      return { html: unmarkBlocks(inner) + (own && `<style>${own}</style>`), project }
    },
    undo: () => editor.current?.UndoManager.undo(),
    redo: () => editor.current?.UndoManager.redo(),
  }))

  const title = 'border-b px-4 py-3 text-sm font-medium'
  return (
    <div className="page-builder flex min-h-0 flex-1">
      <aside className="w-56 shrink-0 overflow-y-auto border-e bg-card max-lg:hidden">
        <h2 className={title}>{t('simple.add', 'Add')}</h2>
        <div ref={shelf} />
        <h2 className={`${title} border-t`}>{t('simple.parts', 'Parts of the page')}</h2>
        <div ref={layers} />
      </aside>
      <div className="min-w-0 flex-1 bg-background">
        <div ref={stage} />
      </div>
      <aside className="w-64 shrink-0 overflow-y-auto border-s bg-card max-md:hidden">
        <h2 className={title}>{t('simple.look', 'Look of what is selected')}</h2>
        <div ref={styles} />
      </aside>
    </div>
  )
}
