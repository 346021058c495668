import { ChevronDown, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { setTextLook } from '~/modules/canvas/text/setTextLook'
import {
  addBrandCharacterStyles,
  kitTextStyles,
  matchParagraphStyle,
  styleFrom,
  stylesOfDesign,
} from '~/modules/canvas/text/textStyles'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { defaultKitOf } from '~/shared/brand/brandKits'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { Dialog } from '~/shared/ui/Dialog'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { TextField } from '~/shared/ui/TextField'

const ofNoKit: ElementPatch = {
  brandKitId: undefined,
  brandTypographyKey: undefined,
  brandTypographySnapshot: undefined,
}

type Kind = 'paragraph' | 'character'

const trigger =
  'flex h-7 w-full min-w-0 items-center gap-1 rounded-md bg-muted px-2 text-sm hover:bg-hover disabled:opacity-50 pointer-coarse:h-11'

/** Named looks for whole texts, and for the words in them. */
export function TextStyles({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, effectiveWorkspaceId, pageBox } = editor
  const metadata = useObservable(design.metadata)
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  const [naming, setNaming] = useState<Kind>()
  const [name, setName] = useState('')
  const [first] = elements
  const styles = stylesOfDesign(metadata, pageBox(), brand?.roles)
  const character = [
    ...styles.character,
    ...addBrandCharacterStyles(brand?.kit ?? { fonts: [], colors: [] }, styles.character),
  ]
  const { data: kits = [] } = useBrandKits()
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  const active = kits.find(({ id }) => brandKitEnabled && id === activeBrandKitId) ?? defaultKitOf(kits)
  const ofKit = active ? kitTextStyles(active) : []
  const followed = first && matchParagraphStyle(first, [...ofKit, ...styles.paragraph])
  const isOff = !canChangeAny(design, elements, { fontWeight: undefined })

  function save(): void {
    if (!first || !naming) return
    const member = `${naming}_styles`
    const before = metadata[member]
    const style = styleFrom(first, naming, name.trim())
    design.setMetadata({ ...metadata, [member]: [...(Array.isArray(before) ? before : []), style] })
    setNaming(undefined)
  }
  const menu = (kind: Kind, label: string, shown: string) => (
    <DropdownMenu
      entries={[
        ...(kind === 'paragraph' ? [...ofKit, ...styles.paragraph] : character).map(
          ({ id, name: title, properties, follows = ofNoKit }) => ({
            label: title,
            ...(kind === 'paragraph' && { checked: id === followed }),
            onSelect: () => {
              const look = kind === 'paragraph' ? { ...properties, ...follows, paragraphStyleId: id } : properties
              setTextLook(editor, changeableIds(design, elements, properties), () => look)
            },
          }),
        ),
        'line',
        {
          label: t('styles.new', 'New style from this text…'),
          icon: Plus,
          onSelect: () => {
            setName('')
            setNaming(kind)
          },
        },
      ]}
      trigger={
        <button type="button" disabled={isOff} aria-label={`${label}: ${shown}`} className={trigger}>
          <span className="min-w-0 flex-1 truncate text-start">{shown}</span>
          <ChevronDown size={14} className="shrink-0" aria-hidden />
        </button>
      }
    />
  )
  const paragraph = [...ofKit, ...styles.paragraph].find(({ id }) => id === followed)?.name
  return (
    <div className="grid grid-cols-2 gap-2">
      {menu('paragraph', t('styles.paragraph', 'Paragraph style'), paragraph ?? t('styles.own', 'Own look'))}
      {menu('character', t('styles.character', 'Character style'), t('styles.words', 'Words as…'))}
      {naming && (
        <Dialog
          size="sm"
          title={t('styles.newTitle', 'New style')}
          onClose={() => setNaming(undefined)}
          action={{ label: t('styles.save', 'Save'), onClick: save, disabled: !name.trim() }}
        >
          <TextField
            label={t('styles.name', 'Name')}
            value={name}
            onChange={setName}
            maxLength={80}
            autoComplete="off"
          />
        </Dialog>
      )}
    </div>
  )
}
