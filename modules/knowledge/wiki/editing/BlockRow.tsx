/*
 * Draws one block of a page as a row: its content by type, the fold button, the notice about two
 * texts written at the same time, and the face of a colleague who is in it. A row gets only an id
 * and follows its own block in the page, so a change to one block need not redraw its neighbours.
 * Ticking a box and settling a double text are written back to the page here; text, pictures,
 * tables and databases are left to their own components. BlockHandle finds rows by the data
 * attributes set here.
 */
import { TriangleAlert } from 'lucide-react'
import { memo, Suspense, useCallback, useSyncExternalStore } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Observable, usePart } from '~/shared/editor/observable'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { type Block, type BlockType, headingLevel, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import { deleteBlocks } from '~/modules/knowledge/wiki/page/blockCommands'
import type { PageVisitor } from '~/modules/knowledge/wiki/page/pageRoom'
import { BlockText } from './BlockText'
import type { PageEditor } from './pageEditor'
import { PictureBlock } from './PictureBlock'
import { TableBlock } from './TableBlock'

/**
 * Loaded only when a page has a database in it, so other pages do not wait for that code.
 */
const DatabaseBlock = lazyPart(() =>
  import('~/modules/knowledge/databases/DatabaseBlock').then((file) => file.DatabaseBlock),
)

type Props = {
  editor: PageEditor
  id: string
  /**
   * Counts from 0, and each step moves the content in by 24 pixels.
   */
  depth: number
  /**
   * Shown before a numbered entry. It comes from outside, since a row does not know its
   * neighbours.
   */
  number?: number
  /** Of a heading, for screen readers: 2 right below the title. */
  rank?: number
  isFolded?: boolean
  /** Whether there is anything to fold away. */
  canFold: boolean
  /**
   * Without it the box of a checklist is locked and the notice about two texts is not shown, while
   * folding still works.
   */
  isEditable: boolean
  visitors: Observable<PageVisitor[]>
  /** Readers fold only for themselves. */
  onFold: (id: string, isFolded: boolean) => void
}

/**
 * Room around the types that need more; a type not named here keeps the small padding of all rows.
 */
const spaces: Partial<Record<BlockType, string>> = {
  heading1: 'pt-6',
  heading2: 'pt-5',
  heading3: 'pt-3',
  table: 'py-2',
  picture: 'py-2',
  callout: 'py-1.5',
  code: 'py-1.5',
  divider: 'py-3',
  database: 'py-3',
}

/** One block of a page. It is drawn anew only when it is itself changed. */
export const BlockRow = memo(function BlockRow({
  editor,
  id,
  depth,
  number,
  rank,
  isFolded = false,
  canFold,
  isEditable,
  visitors,
  onFold,
}: Props) {
  const { t } = useTranslation('kb')
  const { page } = editor
  // The subscription is held by useCallback, as a new function on each drawing would make React
  // leave and join again each time. React also compares what page.block returns, so a block has to
  // become a new object when it changes and stay the same one when it does not.
  const block = useSyncExternalStore(
    useCallback((listener) => page.subscribe(id, listener), [page, id]),
    () => page.block(id),
  )
  // Without a selection the value is undefined, which the comparison turns into a plain false.
  const isChosen = usePart(editor.chosen, (chosen) => chosen?.ids.has(id) === true)
  // If several people are in the same block, only the first one found is shown.
  const visitor = usePart(visitors, (all) => all.find(({ blockId }) => blockId === id))
  // A deleted block can be gone from the page before its row is. This has to stay below the hooks,
  // which React needs to run in the same order each time.
  if (!block) return null
  const type = typeOf(block)
  // The key being there is what counts: a value of false or null would still bring up the notice.
  const isBeside = block.properties?.beside !== undefined
  // The depth is read again by BlockHandle, which also reckons with 24 pixels a step; change one
  // without the other and the handle and the drop line no longer match the text. At depth 2 both
  // come to 48. The row reaches into the margin, so the pointer is still over it on the way to the
  // handle.
  return (
    // As wide as the sheet: what stands beside the text belongs to the row.
    <div
      data-block={id}
      data-depth={depth}
      className={classes(
        'group/block relative -mx-8 px-8 py-0.5 md:-mx-14 md:px-14',
        // Lines of text stay as long as they are read well, also where a database widens the sheet.
        type !== 'database' && 'max-w-198',
        spaces[type],
      )}
    >
      <div
        style={depth > 0 ? { marginInlineStart: depth * 24 } : undefined}
        className={classes('relative flex items-start gap-2', isChosen && 'rounded-sm bg-primary-soft')}
      >
        {canFold && (
          <button
            type="button"
            aria-expanded={!isFolded}
            aria-label={isFolded ? t('wiki.unfold', 'Show what is below') : t('wiki.fold', 'Hide what is below')}
            onClick={() => onFold(id, !isFolded)}
            className={classes(
              'absolute -start-6 top-1 flex size-5 items-center justify-center rounded-xs hover:bg-hover',
              !isFolded &&
                'opacity-0 group-hover/block:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100',
              headingLevel(block) === 1 && 'top-2',
            )}
          >
            <FoldMark isOpen={!isFolded} size={14} />
          </button>
        )}
        <BlockContent {...{ editor, block, type, number, rank, isEditable, visitors }} />
      </div>
      {isBeside && isEditable && (
        <p className="mt-1 flex flex-wrap items-center gap-2 text-sm text-amber-text">
          <TriangleAlert size={14} aria-hidden />
          {t('wiki.bothWrote', 'Two people wrote here at the same time. Both texts are kept.')}
          <Button size="xs" onClick={() => keepBeside(editor, block)}>
            {t('wiki.keepBoth', 'Keep both')}
          </Button>
          <Button size="xs" onClick={() => deleteBlocks(page, [id])}>
            {t('wiki.removeThis', 'Remove this one')}
          </Button>
        </p>
      )}
      {visitor && (
        <span className="absolute end-4 top-1 max-md:end-1">
          <Avatar name={visitor.name} url={visitor.url} size={24} isAlone />
        </span>
      )}
    </div>
  )
})

function keepBeside({ page }: PageEditor, block: Block): void {
  // Takes out the one key and keeps all other properties. The block stays with its text, and as it
  // is no longer marked, the notice goes away.
  const { beside: _, ...properties } = block.properties ?? {}
  page.setProperties(block.id, properties)
}

type ContentProps = Pick<Props, 'visitors'> & {
  editor: PageEditor
  block: Block
  type: BlockType
  number?: number
  rank?: number
  isEditable: boolean
}

function BlockContent({ editor, block, type, number, rank, isEditable, visitors }: ContentProps) {
  const { t } = useTranslation('kb')
  const { page } = editor
  const text = { block, rank, isEditable }
  // There is no case for unknown types: a type added to BlockType needs its own here, or the row
  // stays without content.
  switch (type) {
    // The tags start at h2, one level below the number in the type. The rank is handed on beside
    // them, as it depends on where the heading stands in the page.
    case 'heading1':
      return (
        <BlockText {...text} tag="h2" look="heading text-2xl" hint={t('wiki.heading1', 'Heading 1')} isHintLasting />
      )
    case 'heading2':
      return (
        <BlockText {...text} tag="h3" look="heading text-xl" hint={t('wiki.heading2', 'Heading 2')} isHintLasting />
      )
    case 'heading3':
      return (
        <BlockText
          {...text}
          tag="h4"
          look="text-lg font-semibold"
          hint={t('wiki.heading3', 'Heading 3')}
          isHintLasting
        />
      )
    // The dot is hidden from screen readers and cannot be selected, so it does not get into copied
    // text.
    case 'bullet_list':
      return (
        <>
          <span aria-hidden className="w-5 shrink-0 text-center text-lg select-none">
            •
          </span>
          <BlockText {...text} tag="p" look="text-lg" hint={t('wiki.list', 'List')} isHintLasting />
        </>
      )
    // Unlike the dot of a list the number is left to screen readers, since it says something.
    case 'numbered_list':
      return (
        <>
          <span className="tnum min-w-5 shrink-0 text-end text-lg select-none">{number}.</span>
          <BlockText {...text} tag="p" look="text-lg" hint={t('wiki.list', 'List')} isHintLasting />
        </>
      )
    case 'checklist': {
      // A box that was never ticked may have no value at all, and counts as open. Saving spreads
      // the old content first, so that the text is kept when only the tick changes.
      const isDone = block.content.checked === true
      return (
        <>
          <span className="flex h-6 w-5 [--touch-height:1.75rem] shrink-0 items-center justify-center">
            <Checkbox
              label={block.content.text || t('wiki.toDo', 'To do')}
              hideLabel
              value={isDone}
              disabled={!isEditable}
              onChange={(checked) => page.saveBlockContent(block.id, { ...block.content, checked }, 'Checked')}
            />
          </span>
          <BlockText
            {...text}
            tag="p"
            look={classes('text-lg', isDone && 'text-muted-foreground line-through decoration-subtle-foreground')}
            hint={t('wiki.toDo', 'To do')}
            isHintLasting
          />
        </>
      )
    }
    // Has no hint to show when empty, so a label gives it its name.
    case 'quote':
      return (
        <BlockText
          {...text}
          label={t('wiki.quote', 'Quote')}
          tag="blockquote"
          look="border-s-3 border-input ps-4 text-lg text-muted-foreground"
        />
      )
    case 'callout':
      return (
        <div className="flex min-w-0 flex-1 gap-3 rounded-md bg-amber-soft px-4 py-3 text-amber-text">
          <TriangleAlert size={18} className="mt-0.5 shrink-0" aria-hidden />
          <BlockText
            {...text}
            tag="p"
            look="text-base text-foreground"
            hint={t('wiki.callout', 'Callout')}
            isHintLasting
          />
        </div>
      )
    case 'code':
      return (
        <BlockText
          {...text}
          tag="pre"
          look="rounded-md bg-muted px-4 py-3 font-mono text-sm"
          hint={t('wiki.code', 'Code')}
          isHintLasting
        />
      )
    // BlockHandle looks for the hr itself to find its height, as there is no text in this row.
    case 'divider':
      return <hr className="my-1 flex-1" />
    case 'picture':
      return <PictureBlock page={page} block={block} isEditable={isEditable} />
    case 'table':
      return <TableBlock page={page} block={block} isEditable={isEditable} />
    // The placeholder carries data-wide, one of the things BlockHandle looks for in a row, so the
    // handle can already stand beside the block while the database loads. Its height keeps the
    // blocks below from jumping as much when it arrives.
    case 'database':
      return (
        <Suspense fallback={<span data-wide className="h-60 flex-1" />}>
          <DatabaseBlock
            id={block.content.database_id ?? ''}
            isEditable={isEditable}
            colleagues={visitors}
            onStep={editor.onDatabaseStep}
          />
        </Suspense>
      )
    // The usual block for writing. In contrast to headings and lists it does not ask for a lasting
    // hint.
    case 'paragraph':
      return (
        <BlockText
          {...text}
          label={t('wiki.text', 'Text')}
          tag="p"
          look="text-lg"
          hint={t('wiki.writeHint', 'Write, or press “/” for more')}
        />
      )
  }
}
