/*
 * Lists the shared values of a design and lets the user add, rename, change and remove them.
 * DesignValues reads the tokens from the observable metadata, so an edit through changeToken comes
 * back as a new list of rows. A ValueRow shows a short form of its token and opens the editor in a
 * popover. Edits under way go through changeToken again and again and are closed by design.settle;
 * for values that texts follow, the texts are fitted first.
 */
import { ALargeSmall, type LucideIcon, MoveHorizontal, Plus, Squircle, SquareStack, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { fitTexts } from '~/modules/canvas/text/setTextLook'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { TextField } from '~/shared/ui/TextField'
import { changeToken, type DesignToken, onlyMode, removeToken, tokensOf, tokenTypes, valueOf } from './designValues'
import { full, TokenSwatch, TokenValueEditor } from './TokenEditors'

/**
 * Types without an entry, such as color, show a swatch of the value instead.
 */
const icons: Record<string, LucideIcon | undefined> = {
  radius: Squircle,
  spacing: MoveHorizontal,
  typography: ALargeSmall,
  shadow: SquareStack,
}

/** The value in a few signs: "#31558C", "12 px", "Funnel Display 24". */
function shortValue(token: DesignToken, fullWords: string): string {
  const value = valueOf(token)
  if (typeof value === 'string') return value.toUpperCase()
  if (typeof value === 'number') return value === full ? fullWords : `${value} px`
  // Spreading into a new object makes a missing value harmless: nothing is spread and the defaults
  // apply. A shadow with offsetY 4 and blur 8 alone reads "0 4 8".
  const { fontFamily, fontSize, offsetX = 0, offsetY = 0, blur = 0 } = { ...(value as Record<string, string | number>) }
  return token.type === 'typography'
    ? [fontFamily, fontSize].filter(Boolean).join(' ')
    : `${offsetX} ${offsetY} ${blur}`
}

type RowProps = { token: DesignToken; isOpen: boolean; onOpen: (isOpen: boolean) => void }

function ValueRow({ token, isOpen, onOpen }: RowProps) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const { data: brand } = useBrandFonts(editor.effectiveWorkspaceId)
  const { name, type, modes } = token
  const Icon = icons[type]
  /** Texts are as high as their lines, which can be measured once the typeface is there. */
  async function finish(): Promise<void> {
    // Looks through all pages, as texts that follow this value may stand outside the one in view.
    const texts = design.store.pages
      .get()
      .flatMap(({ elements }) => elements.filter(({ valueIds }) => valueIds?.text === token.id))
    if (texts.length > 0) {
      // A set, so that a typeface used by many texts is loaded once; texts without a typeface add
      // nothing.
      const families = new Set(texts.flatMap(({ fontFamily }) => fontFamily ?? []))
      // Both regular and bold must be there before measuring. With a fallback typeface the lines
      // would break elsewhere and the heights would come out wrong.
      await Promise.all([...families].map((family) => ensureFontLoaded(family, brand?.files, [400, 700])))
      fitTexts(
        editor,
        texts.map(({ id }) => id),
      )
    }
    // Comes last, so that the fitted heights are in the design before it settles. For values that
    // no text follows, this is all that finishing does.
    design.settle()
  }
  // Typing a name or dragging a value calls changeToken with true at every step. The settling call
  // follows when the name field loses focus or the value editor commits.
  return (
    <li>
      <Popover
        label={name}
        isOpen={isOpen}
        onOpenChange={onOpen}
        trigger={
          <button
            type="button"
            className="flex h-8 pointer-coarse:h-11 w-full items-center gap-2.5 rounded-md px-2 text-start text-sm hover:bg-hover"
          >
            {Icon ? (
              <Icon size={16} className="text-muted-foreground" aria-hidden />
            ) : (
              <TokenSwatch token={token} mode={onlyMode} />
            )}
            <span className="min-w-0 flex-1 truncate">{name}</span>
            <span className="tnum max-w-28 truncate text-xs text-subtle-foreground">
              {shortValue(token, t('values.full', 'Full'))}
            </span>
          </button>
        }
      >
        <div className="grid gap-3">
          <TextField
            size="sm"
            label={t('values.name', 'Name')}
            maxLength={60}
            value={name}
            onChange={(next) => changeToken(design, { ...token, name: next }, true)}
            onBlur={design.settle}
          />
          <TokenValueEditor
            type={type}
            value={modes[onlyMode]}
            onChange={(value) => changeToken(design, { ...token, modes: { ...modes, [onlyMode]: value } }, true)}
            onCommit={() => void finish()}
          />
          <Button size="sm" variant="ghost" icon={Trash2} onClick={() => removeToken(design, token)}>
            {t('values.remove', 'Remove value')}
          </Button>
        </div>
      </Popover>
    </li>
  )
}

/** The values that elements of this design share: whoever takes one follows it when it changes. */
export function DesignValues() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const tokens = tokensOf(useObservable(design.metadata))
  // One id for the whole list, so opening a row closes the one that was open.
  const [openId, setOpenId] = useState<string>()
  function add(type: string, name: string, first: unknown): void {
    // A new color starts from the first color found in the design, and from the default of its
    // type if there is none. Other types ignore it and take their default.
    const [color = first] = colorsOfDesign(design.store.pages.get())
    const value = type === 'color' ? String(color).toLowerCase() : first
    // Numbers the name by how many of the type exist: with two colors present, the next is called
    // "Color 3". The random id, not the name, identifies the token.
    const taken = tokens.filter((token) => token.type === type).length
    const token = { id: crypto.randomUUID(), name: taken > 0 ? `${name} ${taken + 1}` : name, type }
    changeToken(design, { ...token, modes: { [onlyMode]: { value } } })
    // Opens the new row at once, ready for its value to be set.
    setOpenId(token.id)
  }
  return (
    <section className="border-t pt-3">
      <div className="flex h-8 items-center">
        <h3 className="min-w-0 flex-1 truncate text-sm font-medium">{t('values.title', 'Values of this design')}</h3>
        <DropdownMenu
          align="end"
          trigger={<IconButton size="sm" icon={Plus} label={t('values.add', 'Add value')} />}
          entries={tokenTypes.map(({ type, label, first }) => {
            // The translated label serves twice, as the menu entry and as the start of the new
            // token's name.
            const name = t(label.key, label.english)
            return { label: name, onSelect: () => add(type, name, first) }
          })}
        />
      </div>
      {tokens.length > 0 ? (
        <ul className="-mx-2">
          {tokens.map((token) => (
            <ValueRow
              key={token.id}
              token={token}
              isOpen={token.id === openId}
              onOpen={(isOpen) => setOpenId(isOpen ? token.id : undefined)}
            />
          ))}
        </ul>
      ) : (
        <p className="text-xs text-muted-foreground">
          {t(
            'values.none',
            'Colors, corners, spacing, text and shadows that elements share. They follow when one changes',
          )}
        </p>
      )}
    </section>
  )
}
