import { useMutation, useQuery } from '@tanstack/react-query'
import { PaintRoller, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useMayAskAi } from '~/modules/canvas/assistant/useMayAskAi'
import { keepReadable } from '~/modules/canvas/colors/keepReadable'
import { redesign } from '~/modules/canvas/commands/redesign'
import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { PagePicture } from '~/modules/canvas/editor/pages/PagePicture'
import { inFrames, pageInUse, pagesIn } from '~/modules/canvas/editor/pages/framePages'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { analyzeCanvasBackground, applyBackgroundAnalysis, type ApplyMode, backgroundOfPage } from './backgroundStyle'
import { BackgroundTransferPageThumb } from './BackgroundTransferPageThumb'
import { MoodIcon } from './MoodIcon'
import { pictureColorsQuery } from './pictureColors'

const label = text('editor:history.backgroundStyle', 'Copy the background')

/** What kind of look the ground of the open page has. The AI looks at a picture where somebody asks it to. */
function useLook(page: DesignPage | undefined) {
  const { t } = useTranslation('editor')
  const { background } = page ?? {}
  const picture = background?.type === 'image' ? (background.imageSrc ?? '') : ''
  const { data: colors } = useQuery(pictureColorsQuery(picture))
  const mayAskAi = useMayAskAi()
  const { data: isConnected } = useQuery({ ...aiProviderQuery, enabled: mayAskAi && picture !== '' })
  const { data: seen, refetch } = useQuery({
    queryKey: ['background-look', background?.imageStorageKey ?? picture],
    enabled: false,
    staleTime: Infinity,
    gcTime: Infinity,
    retry: false,
    queryFn: async () => analyzeCanvasBackground(await drawPagePicture({ ...page!, elements: [] })),
  })
  const ask = useMutation({
    mutationFn: () => refetch({ throwOnError: true }),
    meta: { failureTitle: t('background.notDescribed', 'The image could not be described') },
  })
  const look = backgroundOfPage(background, colors)
  const isSeen = seen && seen.source === 'ai-vision' && seen.mood.length > 0 && seen.type !== 'solid'
  return {
    look: isSeen ? { ...look, mood: seen.mood, label: seen.label } : look,
    ask: mayAskAi && picture && isConnected && !seen ? ask : undefined,
  }
}

/** What the ground looks like, in a few words and colours. */
function ShownLook({ name, look, ask }: ReturnType<typeof useLook> & { name: string | undefined }) {
  const { t } = useTranslation('editor')
  const moods: Record<string, string> = {
    dark: t('mood.dark', 'Dark'),
    light: t('mood.light', 'Light'),
    neutral: t('mood.neutral', 'Neutral'),
    warm: t('mood.warm', 'Warm'),
    cool: t('mood.cool', 'Cool'),
    vibrant: t('mood.vibrant', 'Vibrant'),
    minimal: t('mood.minimal', 'Minimal'),
    dramatic: t('mood.dramatic', 'Dramatic'),
    playful: t('mood.playful', 'Playful'),
    elegant: t('mood.elegant', 'Elegant'),
  }
  return (
    <section className="grid gap-2">
      <h3 className="truncate text-sm font-medium">{look.label || name}</h3>
      <ul className="flex flex-wrap gap-1.5">
        {look.mood.map((mood) => (
          <li key={mood} className="inline-flex h-6 items-center gap-1 rounded-sm bg-muted px-1.5 text-xs font-medium">
            <MoodIcon mood={mood} />
            {moods[mood] ?? mood}
          </li>
        ))}
      </ul>
      <div className="flex h-6 overflow-hidden rounded-sm ring-1 ring-border" aria-hidden>
        {[...new Set(look.colorPalette)].map((color) => (
          <span key={color} className="flex-1" style={{ background: color }} />
        ))}
      </div>
      {ask && (
        <Button size="sm" icon={Sparkles} loading={ask.isPending} onClick={() => ask.mutate()}>
          {t('background.describe', 'Describe the image with AI')}
        </Button>
      )}
    </section>
  )
}

/** Shows what look the ground of the open page has, and takes it to other pages. */
export function BackgroundPanel() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, isOpenCanvas } = editor
  const pages = pagesIn(editor, useCanvasEditorState().pages)
  const currentPage = pageInUse(editor) ?? pages[0]
  const shown = useLook(currentPage)
  const { look } = shown
  const [mode, setMode] = useState<ApplyMode>('full')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const others = pages.filter(({ id }) => id !== currentPage?.id)
  const targets = others.filter(({ id }) => chosen.has(id))
  const modes: { value: ApplyMode; label: string; isThere: boolean }[] = [
    { value: 'full', label: t('background.whole', 'All of it'), isThere: true },
    { value: 'color-only', label: t('background.color', 'Color only'), isThere: true },
    { value: 'gradient-only', label: t('background.gradient', 'Gradient only'), isThere: !!look.gradient },
    { value: 'image-only', label: t('background.picture', 'Image only'), isThere: !!look.image },
  ]
  const offered = modes.filter(({ isThere }) => isThere)
  const shownMode = offered.find(({ value }) => value === mode)?.value ?? 'full'
  /** What lies on the page can still be read there. */
  const withLook = (page: DesignPage): DesignPage => {
    const background = applyBackgroundAnalysis(look, page.background, shownMode, currentPage?.background)
    const colors = colorsOfDesign(pages).map((value) => ({ value }))
    return keepReadable({ ...page, background }, colors, page)
  }
  const toggle = (id: string) =>
    setChosen((now) => new Set(now.has(id) ? [...now].filter((one) => one !== id) : [...now, id]))

  function apply(): void {
    // Where the template fixes the ground, texts keep their colours, too.
    const free = isOpenCanvas
      ? targets.filter(({ id }) => !design.store.find(id)?.locked)
      : targets.filter((page) => design.permissions.get().canOnBackground(page))
    const { change } = openChange(design, inFrames(design.store, redesign(label, free, free.map(withLook))))
    if (change.actions.length > 0) design.run(change)
    const left = targets.length - free.length
    if (left > 0) {
      const title = isOpenCanvas
        ? t('colors.locked', {
            defaultValue_one: '{{count}} element was left alone because it is locked',
            defaultValue_other: '{{count}} elements were left alone because they are locked',
            count: left,
          })
        : t('background.fixed', {
            defaultValue_one: '{{count}} page keeps its background: the template fixes it',
            defaultValue_other: '{{count}} pages keep their background: the template fixes it',
            count: left,
          })
      showToast({ kind: 'info', title })
    }
    setChosen(new Set())
  }
  return (
    <>
      <div className="grid min-h-0 flex-1 content-start gap-4 overflow-y-auto px-4 pb-4">
        <ShownLook name={currentPage?.name} {...shown} />
        {others.length > 0 ? (
          <section className="grid gap-3">
            <h3 className="text-sm font-medium">
              {isOpenCanvas
                ? t('background.takeFrames', 'Copy to other frames')
                : t('background.take', 'Copy to other pages')}
            </h3>
            <Select
              size="sm"
              label={t('background.what', 'What is copied')}
              value={shownMode}
              options={offered.map(({ value, label: name }) => ({ value, label: name }))}
              onChange={setMode}
            />
            <div className="grid grid-cols-2 items-start gap-2">
              {others.map((page) => (
                <BackgroundTransferPageThumb
                  key={page.id}
                  page={page}
                  isSelected={chosen.has(page.id)}
                  onSelect={() => toggle(page.id)}
                  thumbnail={
                    <div style={{ aspectRatio: page.width / page.height }}>
                      <WhenSeen className="size-full">
                        {() => (
                          <PagePicture
                            page={chosen.has(page.id) ? withLook(page) : page}
                            slideIndex={pages.indexOf(page)}
                            slideCount={pages.length}
                          />
                        )}
                      </WhenSeen>
                    </div>
                  }
                />
              ))}
            </div>
          </section>
        ) : (
          <p className="text-sm text-muted-foreground">
            {isOpenCanvas
              ? t('background.onlyFrame', 'Once there are more frames, you can copy this look to them here.')
              : t('background.onlyPage', 'Once the design has more pages, you can copy this look to them here.')}
          </p>
        )}
      </div>
      {others.length > 0 && (
        <div className="flex shrink-0 gap-2 border-t p-4">
          <Button variant="primary" icon={PaintRoller} disabled={targets.length === 0} onClick={apply}>
            {t('background.apply', 'Apply')}
          </Button>
          {targets.length < others.length && (
            <Button variant="ghost" onClick={() => setChosen(new Set(others.map(({ id }) => id)))}>
              {t('background.all', 'Select all')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}
