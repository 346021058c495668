/*
 * Shows the film in the middle of the editor, as large as the room allows, and takes what is
 * dropped on it. The player gets an element of its own to draw in; the frame of the chosen clip
 * and the colour picker lie above that. While the film has no clips, the canvas is hidden and a
 * box with ways to begin takes its place. Drops arrive at the section around both: something
 * carried within the editor goes to `putDown`, files go to `takeFiles`.
 */
import { LayoutTemplate, Presentation, Smartphone, Upload, Video } from 'lucide-react'
import { type DragEvent, useEffect, useRef, useState } from 'react'
import { projectTypes } from '~/modules/videos/imports/isProjectFile'
import { mediaTypes } from '~/modules/videos/media/readMedia'
import { clipsOf, type VideoClip } from '~/modules/videos/model/film'
import { clipAt } from '~/modules/videos/playing/sceneAt'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { addSlide } from '~/modules/videos/model/slides'
import { useSlideName } from '~/modules/videos/screen/useSlideName'
import { useTakeFiles } from '~/modules/videos/screen/useTakeFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isCarried, putDown } from '~/shared/drawing/panels/carrying'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { stageMark } from '~/shared/editor/frame/goOnAtStage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { chooseFiles } from '~/shared/files/chooseFile'
import { canRecordFilm } from '~/shared/recording/recordFilm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { ChosenClip } from './ChosenClip'
import { KeyColorPicker } from './KeyColorPicker'
import { useFittedCanvas } from './useFittedCanvas'

/**
 * Takes no drops itself: they rise to the section around it, which also tells it through `isOver`
 * that something hovers. In a read-only film only the sentence is left, without buttons.
 */
function EmptyFilm({ isOver }: { isOver: boolean }) {
  const { t } = useTranslation('videos')
  // `content` isn't followed here but read when an entry is selected, so a slide is added to the
  // film of that moment.
  const { content, isReadOnly, phoneCode, bringing, run } = useFilmEditor()
  const nameOf = useSlideName()
  const takeFiles = useTakeFiles()
  return (
    <div
      className={classes(
        'absolute inset-4 flex flex-col items-center justify-center gap-4 rounded-lg border-2 border-dashed text-center',
        isOver ? 'border-primary bg-primary-soft' : 'border-input',
      )}
    >
      <p className="heading text-lg">
        {isReadOnly ? t('nothing', 'This video is still empty') : t('dropHere', 'Drop videos here')}
      </p>
      {!isReadOnly && (
        <div className="flex flex-wrap justify-center gap-2">
          <Button
            variant="primary"
            icon={Upload}
            onClick={() => chooseFiles(`${mediaTypes},${projectTypes}`, (files) => void takeFiles(files))}
          >
            {t('upload', 'Upload')}
          </Button>
          <Button icon={Smartphone} onClick={() => phoneCode.set(true)}>
            {t('phone.fromPhone', 'From phone')}
          </Button>
          {canRecordFilm() && (
            <Button icon={Video} onClick={() => bringing.set('recording')}>
              {t('record', 'Record')}
            </Button>
          )}
          <Button icon={LayoutTemplate} onClick={() => openPanel('templates')}>
            {t('startFromTemplate', 'Start from a template')}
          </Button>
          <DropdownMenu
            trigger={<Button icon={Presentation}>{t('slides', 'Slides')}</Button>}
            entries={[
              { label: t('slidesFrom.empty', 'An empty slide'), onSelect: () => run(addSlide(content.get(), nameOf)) },
              { label: t('slidesFrom.design', 'From a design…'), onSelect: () => bringing.set('design') },
            ]}
          />
        </div>
      )}
    </div>
  )
}

/** The film itself. */
export function FilmStage() {
  const { t } = useTranslation('videos')
  const { content, player, chosen, files, isReadOnly } = useFilmEditor()
  const reading = useObservable(files.reading)
  const takeFiles = useTakeFiles()
  const stage = useRef<HTMLElement>(null)
  // React renders nothing into this element, which leaves its inside to the player.
  const screen = useRef<HTMLDivElement>(null)
  const { width, height } = usePart(content, (film) => film.resolution)
  const background = usePart(content, (film) => film.backgroundColor)
  // Only whether there are clips matters here, not which ones.
  const isEmpty = usePart(content, (film) => clipsOf(film).length === 0)
  const [isOver, setOver] = useState(false)
  // The shape is width by height, so a film of 1920 × 1080 asks for about 1.78.
  const { canvasStyle, isReady } = useFittedCanvas(stage, width / height)

  // What `attach` returns is handed on as the cleanup of the effect. It runs again only for
  // another player, so the element has to be there from the first render on: that is why an empty
  // film is made invisible below rather than left out.
  useEffect(() => (screen.current ? player.attach(screen.current) : undefined), [player])

  // A browser only allows a drop where the drag over it was prevented, and preventing the drop
  // itself keeps it from opening the file. Leaving for a child also reports a leave, but the next
  // drag-over sets the mark again.
  const over = (event: DragEvent, isNow: boolean) => {
    event.preventDefault()
    setOver(isNow)
  }
  /** An empty shape takes what is dropped on it, and so does a clip that waits for one's own film. */
  const placeUnder = ({ clientX, clientY }: DragEvent) => {
    // Without a screen neither id is given, and the drop counts as one beside all clips.
    const box = screen.current?.getBoundingClientRect()
    if (!box) return {}
    // Percents of the picture, measured at the screen and not at the stage, which is larger. A
    // drop left of the film gives a negative x.
    const [x, y] = [((clientX - box.left) / box.width) * 100, ((clientY - box.top) / box.height) * 100]
    // Each search brings its own condition, so the shape and the waiting clip can be two different
    // clips at the same spot.
    const found = (is: (clip: VideoClip) => boolean) => clipAt(content.get(), player.time.get(), x, y, is)?.id
    return { shapeId: found(({ type }) => type === 'shape'), clipId: found(({ isSlot }) => isSlot === true) }
  }
  const drop = (event: DragEvent) => {
    // Comes before the check for read-only, so that there too the mark goes away and the browser
    // doesn't open the file.
    over(event, false)
    if (isReadOnly) return
    if (isCarried(event)) putDown(event, placeUnder(event))
    else {
      // Files only ask for a waiting clip; a shape under them makes no difference. Without such a
      // clip `takeFiles` gets no target at all.
      const { clipId } = placeUnder(event)
      void takeFiles([...event.dataTransfer.files], clipId ? { clipId } : undefined)
    }
  }
  // A press on the film or on anything else inside rises up to the section as well. Comparing the
  // targets makes sure that only the bare stage around it lets go of the chosen clip.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- a press beside the film lets go of the clip
    <section
      ref={stage}
      {...stageMark}
      aria-label={t('stage', 'Video')}
      onPointerDown={({ target, currentTarget }) => target === currentTarget && chosen.set(undefined)}
      onDragOver={(event) => over(event, true)}
      onDragLeave={(event) => over(event, false)}
      onDrop={drop}
      className="relative isolate flex min-w-0 flex-1 items-center justify-center overflow-hidden bg-stage outline-none"
    >
      <div
        className={classes('relative shrink-0 shadow-md', (isEmpty || !isReady) && 'invisible')}
        style={{ ...canvasStyle, background }}
      >
        <div ref={screen} data-testid="film-screen" className="absolute inset-0 isolate overflow-hidden" />
        <ChosenClip />
        <KeyColorPicker />
      </div>
      {isEmpty && <EmptyFilm isOver={isOver} />}
      {reading > 0 && (
        <output className="absolute top-6 left-1/2 z-sticky -translate-x-1/2 rounded-full border bg-card px-3 py-1 text-xs shadow-sm">
          {t('reading', 'Reading files: {{count}}', { count: reading })}
        </output>
      )}
    </section>
  )
}
