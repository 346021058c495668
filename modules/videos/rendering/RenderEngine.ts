import { type CanvasSinkOptions, CanvasSink, type Input, type InputVideoTrack } from 'mediabunny'
import { drawClipLayer, fitted, needsLayer, type Picture } from '~/modules/videos/effects/clipLayer'
import { filterPixels, hasFilters } from '~/modules/videos/effects/filterPixels'
import {
  clearedCanvas,
  createRenderCanvas,
  type RenderCanvas,
  type RenderContext,
} from '~/modules/videos/effects/renderCanvas'
import { clipsOf, mediaKindOf, type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'
import { animatedTransformAt, animationStyleAt, mergeClipStyles } from '~/modules/videos/motion/animations'
import { filterString } from '~/modules/videos/motion/filters'
import { transitionStyleAt } from '~/modules/videos/motion/transitions'
import { movedClip, type ScenePart, sceneAt } from '~/modules/videos/playing/sceneAt'
import { outlineShape } from '~/modules/videos/playing/shapes'
import { FrameCursor } from '~/modules/videos/services/FrameCursor'
import { openMedia } from '~/shared/recording/sound/openMedia'
import { clipBoundsOnCanvas } from './clipBounds'
import { clipAs, scaledFilter, transformAs } from './drawing'
import type { DrawnWords } from './drawWords'
import type { MediaSources } from './mediaSources'
import { depthOf, drawTilted, type Tilt, tiltOf } from './tilted'

export type VideoSource = {
  input: Input
  track: InputVideoTrack
  displayWidth: number
  displayHeight: number
  /** In seconds: some films begin a little after their sound. */
  begin: number
}

export type AskForWords = (clip: VideoClip, density: number) => Promise<DrawnWords>

const longestSetup = 15_000
/** So many are opened at once. */
const atOnce = 4

/** Draws the frames of a film for a file. */
export class RenderEngine {
  /** Pictures stay as small as their files: a film may have hundreds. */
  readonly mediaCache = { videos: new Map<string, VideoSource>(), images: new Map<string, Blob>() }
  private readonly project: VideoProject
  private readonly sources: MediaSources
  private readonly askForWords: AskForWords
  /** Clips of one file share what was opened of it. */
  private readonly opened = new Map<string, Promise<VideoSource>>()
  private readonly pictures = new Map<string, Promise<Blob | undefined>>()
  /** Those that are seen at present. */
  private readonly bitmaps = new Map<string, ImageBitmap>()
  private readonly cursors = new Map<string, FrameCursor>()
  private readonly words = new Map<string, DrawnWords>()
  private readonly target: RenderCanvas
  private readonly scale: number
  private layer: RenderCanvas | undefined
  private filtered: RenderCanvas | undefined
  private flat: RenderCanvas | undefined
  private tilted: RenderCanvas | undefined

  constructor(
    project: VideoProject,
    sources: MediaSources,
    askForWords: AskForWords,
    size: { width: number; height: number },
  ) {
    this.project = project
    this.sources = sources
    this.askForWords = askForWords
    this.target = createRenderCanvas(size.width, size.height)
    this.scale = size.width / project.resolution.width
  }

  get canvas(): RenderCanvas['canvas'] {
    return this.target.canvas
  }

  /** Opens all that is shown. What can't be opened is missing from the cache afterwards. */
  async preloadMedia(signal: AbortSignal, onProgress: (done: number, total: number) => void): Promise<void> {
    const loads = clipsOf(this.project).flatMap((clip) => {
      const kind = mediaKindOf(clip)
      if (kind === 'video') return [() => this.preloadVideo(clip, signal)]
      return kind === 'image' ? [() => this.preloadImage(clip, signal)] : []
    })
    let done = 0
    onProgress(0, loads.length)
    const waiting = loads.values()
    const work = async () => {
      for (const load of waiting) {
        // oxlint-disable-next-line no-await-in-loop -- one after the other, four times at once
        await load()
        onProgress(++done, loads.length)
      }
    }
    await Promise.all(Array.from({ length: atOnce }, work))
  }

  async preloadVideo(clip: VideoClip, signal: AbortSignal): Promise<void> {
    const { videos } = this.mediaCache
    if (videos.has(clip.id) || signal.aborted) return
    const { key, source, proxied } = this.sources.of(clip)
    const open = (from: Blob | string, as = key) => {
      const known = this.opened.get(as) ?? this.buildVideoSource(from)
      this.opened.set(as, known)
      return known
    }
    try {
      const video = await open(source).catch((error: unknown) => {
        if (signal.aborted || !proxied) throw error
        console.warn('Video decode failed, retrying via proxy:', key)
        return open(proxied, proxied)
      })
      if (signal.aborted) video.input.dispose()
      else videos.set(clip.id, video)
    } catch (error) {
      if (!signal.aborted) console.warn(`Failed to preload video${proxied ? ' (proxy)' : ''}:`, key, error)
    }
  }

  async buildVideoSource(source: Blob | string): Promise<VideoSource> {
    const input = openMedia(source, this.sources.headers)
    let late: ReturnType<typeof setTimeout> | undefined
    const setup = async () => {
      const track = await input.getPrimaryVideoTrack()
      if (!track) throw new Error('No video track')
      if (!(await track.canDecode())) throw new Error('Video codec cannot be decoded')
      const [displayWidth, displayHeight, begin] = await Promise.all([
        track.getDisplayWidth(),
        track.getDisplayHeight(),
        track.getFirstTimestamp(),
      ])
      return { input, track, displayWidth, displayHeight, begin }
    }
    const timeout = new Promise<never>((_, reject) => {
      late = setTimeout(() => reject(new Error('Video decode setup timeout')), longestSetup)
    })
    try {
      return await Promise.race([setup(), timeout])
    } catch (error) {
      input.dispose()
      throw error
    } finally {
      clearTimeout(late)
    }
  }

  async preloadImage(clip: VideoClip, signal: AbortSignal): Promise<void> {
    const { key } = this.sources.of(clip)
    const known = this.pictures.get(key) ?? this.readPicture(clip, signal)
    this.pictures.set(key, known)
    const picture = await known
    if (picture) this.mediaCache.images.set(clip.id, picture)
  }

  private async readPicture(clip: VideoClip, signal: AbortSignal): Promise<Blob | undefined> {
    try {
      const blob = await this.fetchImageBlob(clip, signal)
      // Whatever can't be drawn has to be known before anything is written.
      if (blob) (await createImageBitmap(blob)).close()
      return blob
    } catch (error) {
      if (signal.aborted) throw error
      console.warn('Failed to preload image:', this.sources.of(clip).key, error)
      return undefined
    }
  }

  async fetchImageBlob(clip: VideoClip, signal: AbortSignal): Promise<Blob | undefined> {
    const { key, source, proxied } = this.sources.of(clip)
    if (source instanceof Blob) return source
    const ask = async (address: string, headers: HeadersInit | undefined, problem: string) => {
      try {
        const answer = await fetch(address, { headers, signal })
        if (answer.ok) return await answer.blob()
        console.warn(`${problem} failed:`, key, answer.status)
      } catch (error) {
        if (signal.aborted) throw error
        console.warn(`${problem} errored:`, key)
      }
      return undefined
    }
    const direct = await ask(source, undefined, 'Direct image fetch')
    return direct ?? (proxied ? ask(proxied, this.sources.headers, 'Proxied image fetch') : undefined)
  }

  /** Draws the film as it is at a time in ms. */
  async renderFrame(time: number): Promise<void> {
    const { ctx, width, height } = this.target
    const parts = sceneAt(this.project, time)
      .filter(({ isComing, clip }) => !isComing && clip.type !== 'audio' && clip.type !== 'effect')
      .toSorted((first, second) => first.layer - second.layer)
    this.forget(new Set(parts.map(({ clip }) => clip.id)))
    // The decoders work at the same time.
    const pictures = await Promise.all(parts.map((part) => this.pictureAt(part)))
    ctx.fillStyle = this.project.backgroundColor
    ctx.fillRect(0, 0, width, height)
    parts.forEach((part, index) => this.renderClip(part, pictures[index]))
  }

  /** What has passed needs no decoder and no memory any more. */
  private forget(seen: Set<string>): void {
    for (const [id, cursor] of this.cursors)
      if (!seen.has(id)) {
        void cursor.dispose()
        this.cursors.delete(id)
      }
    for (const [id, { bitmap }] of this.words)
      if (!seen.has(id)) {
        bitmap.close()
        this.words.delete(id)
      }
    for (const [id, bitmap] of this.bitmaps)
      if (!seen.has(id)) {
        bitmap.close()
        this.bitmaps.delete(id)
      }
  }

  private async pictureAt({ clip, at }: ScenePart): Promise<Picture | DrawnWords | undefined> {
    const kind = mediaKindOf(clip)
    if (kind === 'text') {
      const place = clip.transform ?? wholePicture
      const density = this.scale * Math.min(3, Math.max(1, place.scaleX, place.scaleY))
      const known = this.words.get(clip.id) ?? (await this.askForWords(clip, density))
      this.words.set(clip.id, known)
      return known
    }
    if (kind === 'image') {
      const file = this.mediaCache.images.get(clip.id)
      if (!file) return undefined
      const bitmap = this.bitmaps.get(clip.id) ?? (await this.openPicture(file, clip))
      this.bitmaps.set(clip.id, bitmap)
      return { source: bitmap, width: bitmap.width, height: bitmap.height }
    }
    const video = kind === 'video' ? this.mediaCache.videos.get(clip.id) : undefined
    if (!video) return undefined
    const cursor =
      this.cursors.get(clip.id) ?? new FrameCursor(new CanvasSink(video.track, this.sinkOptions(clip, video)))
    this.cursors.set(clip.id, cursor)
    const time = (clip.trimStart + Math.max(0, at - clip.startTime) * (clip.playbackRate ?? 1)) / 1000
    const frame = await cursor.getCanvas(Math.max(video.begin, time))
    return frame && { source: frame.canvas, width: frame.canvas.width, height: frame.canvas.height }
  }

  /** How much larger than it is a picture is ever drawn, with some room to spare; below 1 it can be read smaller. */
  private largestScale(clip: VideoClip, width: number, height: number): number {
    const place = clip.transform ?? wholePicture
    const zooms = (clip.keyframeTracks?.scale ?? []).map(({ value }) => Math.abs(value))
    const zoom = Math.max(Math.abs(place.scaleX), Math.abs(place.scaleY), ...zooms)
    const [wide, high] = [(place.width / 100) * this.target.width, (place.height / 100) * this.target.height]
    return Math.max(wide / width, high / height) * zoom * 1.5
  }

  private sinkOptions(clip: VideoClip, { displayWidth, displayHeight }: VideoSource): CanvasSinkOptions {
    const scale = this.largestScale(clip, displayWidth, displayHeight)
    return { alpha: true, poolSize: 3, ...(scale < 1 && { width: Math.max(1, Math.round(displayWidth * scale)) }) }
  }

  private async openPicture(file: Blob, clip: VideoClip): Promise<ImageBitmap> {
    const whole = await createImageBitmap(file)
    const { width, height } = whole
    const scale = this.largestScale(clip, width, height)
    if (scale >= 1) return whole
    const smaller = await createImageBitmap(whole, {
      resizeWidth: Math.max(1, Math.round(width * scale)),
      resizeHeight: Math.max(1, Math.round(height * scale)),
      resizeQuality: 'high',
    })
    whole.close()
    return smaller
  }

  renderClip({ clip, at, isStill }: ScenePart, picture: Picture | DrawnWords | undefined): void {
    const now = movedClip(clip, at)
    const { resolution } = this.project
    const place = now.transform ?? wholePicture
    const box = { width: (place.width / 100) * resolution.width, height: (place.height / 100) * resolution.height }
    const corner = { x: (place.x / 100) * resolution.width, y: (place.y / 100) * resolution.height }
    const style = isStill
      ? { opacity: now.opacity / 100 }
      : mergeClipStyles(transitionStyleAt(now, at), animationStyleAt(now, at, box.width, box.height))
    if (style.opacity <= 0 || this.isOutside(now, at, corner, box)) return
    const filter = scaledFilter([filterString(now.filters), style.filter].filter(Boolean).join(' '), this.scale)
    const { canvas, width, height } = this.target
    // Where a canvas can't filter, the clip is drawn by itself and its pixels are changed.
    const isByPixels = filter !== '' && !hasFilters(this.target.ctx)
    if (isByPixels) this.filtered = clearedCanvas(this.filtered, width, height)
    const ctx = isByPixels && this.filtered ? this.filtered.ctx : this.target.ctx
    ctx.save()
    ctx.scale(this.scale, this.scale)
    ctx.translate(corner.x, corner.y)
    transformAs(ctx, style.transform, box)
    clipAs(ctx, style.clipPath, box)
    ctx.globalAlpha = style.opacity
    if (filter && !isByPixels) ctx.filter = filter
    const tilt = tiltOf(style.transform)
    const draw = (on: RenderContext) => this.drawContent(on, now, at, box, picture)
    if (tilt) this.drawTurned(ctx, tilt, box, Math.max(place.scaleX, place.scaleY), draw)
    else draw(ctx)
    ctx.restore()
    if (!isByPixels || !this.filtered) return
    const image = ctx.getImageData(0, 0, width, height)
    filterPixels(image.data, width, height, filter)
    ctx.putImageData(image, 0, 0)
    if (canvas !== this.filtered.canvas) this.target.ctx.drawImage(this.filtered.canvas, 0, 0)
  }

  /** A clip that turns away from us is drawn flat first. */
  private drawTurned(
    ctx: RenderContext,
    tilt: Tilt,
    box: { width: number; height: number },
    zoom: number,
    draw: (on: RenderContext) => void,
  ): void {
    const { scale, target } = this
    const room = Math.min(2, Math.max(1, zoom))
    this.flat = clearedCanvas(this.flat, Math.round(target.width * room), Math.round(target.height * room))
    const { ctx: on, width, height } = this.flat
    on.save()
    on.translate(width / 2, height / 2)
    on.scale(scale, scale)
    on.translate(-box.width / 2, -box.height / 2)
    draw(on)
    on.restore()
    this.tilted = drawTilted(this.tilted, this.flat, tilt, depthOf(this.project.resolution) * scale)
    const [wide, high] = [width / scale, height / scale]
    ctx.drawImage(this.tilted.canvas, (box.width - wide) / 2, (box.height - high) / 2, wide, high)
  }

  /** What stands in the box of a clip, which begins at 0, 0. */
  private drawContent(
    ctx: RenderContext,
    now: VideoClip,
    at: number,
    box: { width: number; height: number },
    picture: Picture | DrawnWords | undefined,
  ): void {
    const place = now.transform ?? wholePicture
    transformAs(ctx, `rotate(${place.rotation}deg) scale(${place.scaleX}, ${place.scaleY})`, box)
    if (now.type === 'shape') {
      outlineShape(ctx, now.shapeType, box)
      ctx.clip()
      if (now.color) {
        ctx.fillStyle = now.color
        ctx.fillRect(0, 0, box.width, box.height)
      }
    }
    if (picture && 'bitmap' in picture) {
      ctx.drawImage(picture.bitmap, picture.x, picture.y, picture.width, picture.height)
    } else if (picture) {
      // Frames are about as large as they are seen: more care would cost three times as much, and nobody sees it.
      if (mediaKindOf(now) === 'video') ctx.imageSmoothingQuality = 'medium'
      const seen = fitted(picture, box, now.isFrame ? 'cover' : now.fitMode, now.focalPoint)
      const { from } = seen
      if (needsLayer(now)) {
        this.layer = drawClipLayer(this.layer, now, picture, seen, this.scale, at)
        ctx.drawImage(this.layer.canvas, seen.x, seen.y, seen.width, seen.height)
      } else {
        const part = [from.x, from.y, from.width, from.height] as const
        ctx.drawImage(picture.source, ...part, seen.x, seen.y, seen.width, seen.height)
      }
    }
  }

  private isOutside(
    clip: VideoClip,
    at: number,
    corner: { x: number; y: number },
    box: { width: number; height: number },
  ): boolean {
    // Words reach over their box.
    if (clip.type === 'text') return false
    const { width, height } = this.project.resolution
    const place = clip.transform ?? wholePicture
    const scale = Math.max(place.scaleX, place.scaleY)
    const animated = animatedTransformAt(clip.animation, at, clip.startTime, clip.duration)
    const bounds = clipBoundsOnCanvas(
      corner.x,
      corner.y,
      box.width,
      box.height,
      corner.x + box.width / 2,
      corner.y + box.height / 2,
      { scale },
      animated,
      place.rotation,
      width,
      height,
    )
    return bounds.width === 0 || bounds.height === 0
  }

  dispose(): void {
    this.forget(new Set())
    for (const { input } of this.mediaCache.videos.values()) input.dispose()
  }
}
