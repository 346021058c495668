import { quoted } from '~/packages/core/languages/quoted'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useGoTo } from '~/modules/canvas/editor/useGoTo'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { isPossibleSize, type PageSize, presetSizes, writeSize } from '~/modules/create/services/sizes/pageSize'
import { SizeFields } from '~/modules/create/services/sizes/SizeFields'
import { SizeTile } from '~/modules/create/services/sizes/SizeTile'
import { useCustomSizes } from '~/modules/create/services/sizes/useCustomSizes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isBlankPage } from '~/shared/drawing/page/isBlankPage'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { FixedSize } from './FixedSize'
import { MadeSizes } from './MadeSizes'
import { type MadeSize, makeCopy, pixelsOf, resizeDesign, sharpnessOf, type WantedSize } from './makeSizes'

type Props = { name: string; onClose: () => void }

const isPaper = ({ unit }: PageSize) => unit !== 'px'

/** The sizes to choose from: those that the workspace keeps, then the common ones. Not the one that the design has. */
function useSizes() {
  const { t } = useTranslation('projects')
  const { design } = useCanvasEditor()
  const { canvasWidth, canvasHeight, currentPage } = useCanvasEditorState()
  const pxPerInch = sharpnessOf(currentPage, design.metadata.get())
  const { sizes: saved, saveCustomSize, isSaving } = useCustomSizes()
  const common = [...(presetSizes.design ?? []), ...(presetSizes.presentation ?? [])]
  const all: WantedSize[] = [
    ...saved.map(({ id, label, width, height, unit }) => ({ key: id, name: label, width, height, unit })),
    ...common
      .toSorted((one, other) => Number(isPaper(one)) - Number(isPaper(other)))
      .map(({ name, ...size }) => ({ ...size, name: t(name.key, name.english) })),
  ]
  const sizes = all.filter((size) => {
    const { width, height } = pixelsOf(size, pxPerInch)
    return Math.abs(width - canvasWidth) > 1 || Math.abs(height - canvasHeight) > 1
  })
  return { sizes, saveCustomSize, isSaving }
}

/** Gives the design another size, or makes copies of it in as many as are ticked. */
export function ResizeDialog({ name, onClose }: Props) {
  const { designPermissions } = useCanvasEditor()
  const [made, setMade] = useState<MadeSize[]>()
  if (!designPermissions.canChangeCanvasSize) return <FixedSize onClose={onClose} />
  if (made) return <MadeSizes made={made} onClose={onClose} />
  return <SizesToMake name={name} onClose={onClose} onMade={setMade} />
}

function SizesToMake({ name, onClose, onMade }: Props & { onMade: (made: MadeSize[]) => void }) {
  const { t, i18n } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { canvasWidth: width, canvasHeight: height } = useCanvasEditorState()
  const queryClient = useQueryClient()
  const goTo = useGoTo()
  const { sizes, saveCustomSize, isSaving } = useSizes()
  const { projectType, metadata } = editor.design
  const { gate, requiresApproval } = evaluateTemplateGate(metadata.get().template_permission, 'duplicate')
  const canCopy = !editor.isGuest && (projectType === 'template' || (gate && !requiresApproval))
  // Beside an empty design nobody wants another one.
  const [makesCopies, setMakesCopies] = useState(() => canCopy && !editor.design.store.pages.get().every(isBlankPage))
  const [ticked, setTicked] = useState<string[]>([])
  const [own, setOwn] = useState<PageSize>({ width, height, unit: 'px' })
  const [unit, setUnit] = useState<PageSize['unit']>('px')
  /** Tried again, a copy is still the same one. */
  const ids = useRef<Record<string, string>>({})
  const typed: WantedSize = { ...own, key: 'own', name: writeSize(own, i18n.language) }
  const isTyped = isPossibleSize(own) && (own.width !== width || own.height !== height || own.unit !== 'px')
  const wanted = [...sizes.filter(({ key }) => ticked.includes(key)), ...(isTyped ? [typed] : [])]

  const tick = (key: string) => {
    const others = ticked.filter((one) => one !== key)
    if (makesCopies) return setTicked(others.length < ticked.length ? others : [...ticked, key])
    setOwn({ width, height, unit: 'px' })
    return setTicked([key])
  }
  const copying = useMutation({
    mutationFn: async () => {
      editor.design.commitInteraction()
      const made: MadeSize[] = []
      for (const size of wanted) {
        const key = `${size.key} ${size.width} ${size.height}`
        const id = (ids.current[key] ??= crypto.randomUUID())
        const copyName = t('resize.copyName', '{{name}}, {{size}}', { name, size: size.name })
        // oxlint-disable-next-line no-await-in-loop -- one after the other, in their order
        made.push(await makeCopy(editor, id, copyName, size))
      }
      return made
    },
    onSuccess: onMade,
    onSettled: () => {
      invalidateProjectQueries(queryClient)
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
    },
    meta: { failureTitle: t('resize.notCopied', 'Some copies could not be made') },
  })
  const resize = () => {
    const [size] = wanted
    const leftOver = size && resizeDesign(editor, size)
    onClose()
    const [first] = leftOver ?? []
    if (!first) return
    const names = new Intl.ListFormat(i18n.language).format(leftOver!.map((one) => quoted(one.name.slice(0, 40))))
    showToast({
      kind: 'info',
      title: t('resize.noRoom', 'No room for {{names}}', { names }),
      action: { label: t('resize.show', 'Show'), onClick: () => goTo(first) },
    })
  }
  const count = wanted.length
  const copyWords = t('resize.makeCopies', {
    count: Math.max(1, count),
    defaultValue_one: 'Make copy',
    defaultValue_other: 'Make {{count}} copies',
  })
  return (
    <Dialog
      size="lg"
      title={t('resize.title', 'Resize')}
      text={t('resize.text', 'Texts and images keep their proportions, and backgrounds fill the new page.')}
      onClose={onClose}
      action={{
        label: makesCopies ? copyWords : t('resize.title', 'Resize'),
        disabled: makesCopies ? count === 0 : count !== 1,
        loading: copying.isPending,
        onClick: () => (makesCopies ? copying.mutate() : resize()),
      }}
    >
      <div className="grid gap-5">
        <ul aria-label={t('resize.sizes', 'Sizes')} className="grid grid-cols-2 gap-2 sm:grid-cols-3">
          {sizes.map((size) => (
            <SizeTile
              key={size.key}
              size={size}
              name={size.name}
              isChosen={ticked.includes(size.key)}
              onChoose={() => tick(size.key)}
            />
          ))}
        </ul>
        <SizeFields
          size={own}
          unit={unit}
          onChange={(size) => {
            setOwn(size)
            if (!makesCopies) setTicked([])
          }}
          onUnit={setUnit}
          onSave={canCopy ? saveCustomSize : undefined}
          isSaving={isSaving}
        />
        {canCopy && (
          <RadioGroup
            hideLabel
            label={t('resize.how', 'What gets the new size')}
            value={makesCopies ? 'copies' : 'design'}
            onChange={(how) => {
              setMakesCopies(how === 'copies')
              if (how === 'copies') return
              // Only one size fits one design.
              setTicked(ticked.slice(0, 1))
              if (ticked.length > 0) setOwn({ width, height, unit: 'px' })
            }}
            options={[
              {
                value: 'copies',
                label: t('resize.copies', 'Copies beside the original'),
                note: t('resize.copiesNote', 'One for each size. This design stays as it is.'),
              },
              { value: 'design', label: t('resize.design', 'This design itself') },
            ]}
          />
        )}
      </div>
    </Dialog>
  )
}
