/*
 * Keeps the pan and zoom of a view, converts points between world and screen, and offers the same
 * mapping as matrices. Pan and zoom move either at once through `jump`, which also ends a smooth
 * zoom, or step by step through `update`. Both then void the cached matrices and call the
 * listeners. Nothing here schedules frames: after `zoomToCursorSmooth` the owner has to go on
 * calling `update` until it returns false.
 */
import type { Box, Point } from '~/shared/drawing/page/element'
import { identity, invert, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'

type CameraConfig = {
  /** How much one unit of the wheel zooms. */
  wheelSensitivity: number
  /** The share of the remaining way that a frame leaves; 0 zooms at once. */
  smoothingFactor: number
  minZoom: number
  maxZoom: number
}

const defaults: CameraConfig = { wheelSensitivity: 0.002, smoothingFactor: 0.6, minZoom: 0.02, maxZoom: 64 }
/**
 * Each step covers only a share of the way, so closer than this the value takes the target itself.
 * The exact comparisons in `isAnimating` rely on that.
 */
const snapDistance = 0.00001
/**
 * At the default sensitivity of 0.002 one call changes the target by a factor of exp(2) at most,
 * about 7.4.
 */
const mostWheel = 1000
const isUsable = (value: number) => Number.isFinite(value) && value > 0

/**
 * The view of a canvas: a point of the world lies at (world + pan) × zoom on the screen, the pan in units of the world.
 * A smooth zoom holds the point under the pointer still while it moves towards its target frame by frame.
 */
export class Camera {
  private _zoom = 1
  private _panX = 0
  private _panY = 0
  /**
   * Where the view is heading; at rest these equal the current values.
   */
  private _targetZoom = 1
  private _targetPanX = 0
  private _targetPanY = 0
  /**
   * The point of the screen and the point of the world held beneath it. They count only while
   * `_hasAnchor` is true.
   */
  private _anchorScreenX = 0
  private _anchorScreenY = 0
  private _anchorWorldX = 0
  private _anchorWorldY = 0
  private _hasAnchor = false
  private _viewMatrix: Matrix = identity
  private _projMatrix: Matrix = identity
  private _viewProjMatrix: Matrix = identity
  private _inverseViewProjMatrix: Matrix | undefined
  private _matricesDirty = true
  private _viewportWidth = 800
  private _viewportHeight = 600
  private readonly config: CameraConfig
  private readonly onChangeCallbacks = new Set<() => void>()

  constructor(options: Partial<CameraConfig> = {}) {
    this.config = { ...defaults, ...options }
  }

  get zoom(): number {
    return this._zoom
  }
  get panX(): number {
    return this._panX
  }
  get panY(): number {
    return this._panY
  }
  get viewportWidth(): number {
    return this._viewportWidth
  }
  get viewportHeight(): number {
    return this._viewportHeight
  }

  /**
   * The callbacks form a set: the same function added twice is called once, and either returned
   * function removes it.
   */
  onChange(callback: () => void): () => void {
    this.onChangeCallbacks.add(callback)
    return () => this.onChangeCallbacks.delete(callback)
  }

  setViewport(width: number, height: number): void {
    if (width === this._viewportWidth && height === this._viewportHeight) return
    this._viewportWidth = width
    this._viewportHeight = height
    this.changed()
  }

  setState({ zoom, panX, panY }: { zoom?: number; panX?: number; panY?: number }): void {
    const next = { zoom: this.clampZoom(zoom ?? this._zoom), panX: panX ?? this._panX, panY: panY ?? this._panY }
    if (next.zoom === this._zoom && next.panX === this._panX && next.panY === this._panY) return
    this.jump(next.zoom, next.panX, next.panY)
  }

  setPan(panX: number, panY: number): void {
    this.setState({ panX, panY })
  }

  /** So many pixels of the screen. */
  moveBy(x: number, y: number): void {
    // The pan counts in world units: at zoom 2, 10 pixels add 5. A move during a smooth zoom stops
    // it at the zoom reached so far, because `setState` jumps.
    this.setPan(this._panX + x / this._zoom, this._panY + y / this._zoom)
  }

  clampZoom(zoom: number): number {
    return Math.min(this.config.maxZoom, Math.max(this.config.minZoom, zoom))
  }

  worldToScreen(x: number, y: number): Point {
    return { x: (x + this._panX) * this._zoom, y: (y + this._panY) * this._zoom }
  }

  screenToWorld(x: number, y: number): Point {
    return { x: x / this._zoom - this._panX, y: y / this._zoom - this._panY }
  }

  /** The part of the world in view. */
  worldInView(): Box {
    const { x, y } = this.screenToWorld(0, 0)
    return { x, y, width: this._viewportWidth / this._zoom, height: this._viewportHeight / this._zoom }
  }

  zoomToCursor(wheel: number, screenX: number, screenY: number): void {
    // A negative wheel enlarges. Through the exponent, equal turns multiply by equal factors, and
    // a turn back undoes one forth unless a limit cut it.
    this.zoomTo(this._zoom * Math.exp(-wheel * this.config.wheelSensitivity), screenX, screenY)
  }

  zoomTo(zoom: number, screenX = this._viewportWidth / 2, screenY = this._viewportHeight / 2): void {
    const next = this.clampZoom(zoom)
    if (next === this._zoom) return
    const world = this.screenToWorld(screenX, screenY)
    // Solves (world + pan) × zoom = screen for the pan. From zoom 1 and pan 0 to zoom 2 at x =
    // 200, the pan becomes 200 / 2 - 200 = -100, and (200 - 100) × 2 is 200 again.
    this.jump(next, screenX / next - world.x, screenY / next - world.y)
  }

  /** Sets out for a zoom that the following calls of `update` reach. Fast turns of the wheel add up. */
  zoomToCursorSmooth(wheel: number, screenX: number, screenY: number): void {
    if (this.config.smoothingFactor === 0) return this.zoomToCursor(wheel, screenX, screenY)
    if (![wheel, screenX, screenY].every(Number.isFinite)) {
      console.warn('[Camera] Invalid zoom input:', wheel, { screenX, screenY })
      return undefined
    }
    if (!isUsable(this._zoom)) {
      console.error('[Camera] Invalid current zoom, resetting:', this._zoom)
      // The target is reset as well, or the next `update` would head for the old one. This turn of
      // the wheel is dropped.
      this._zoom = this._targetZoom = 1
      return this.changed()
    }
    const amount = Math.min(mostWheel, Math.max(-mostWheel, wheel))
    const factor = Math.exp(-amount * this.config.wheelSensitivity)
    if (!isUsable(factor)) {
      console.error('[Camera] Invalid zoom factor:', factor)
      return undefined
    }
    // The factor applies to the target, not to the zoom reached so far; otherwise turns made
    // during the movement would partly be lost.
    return this.aim(this.clampZoom(this._targetZoom * factor), screenX, screenY)
  }

  private aim(target: number, screenX: number, screenY: number): void {
    // At a limit further turns change nothing, and the anchor of a running zoom stays.
    if (target === this._targetZoom) return
    // Taken from the view as it is now, even in mid-movement, so the point seen under the pointer
    // is the one held.
    const { x: worldX, y: worldY } = this.screenToWorld(screenX, screenY)
    if (!Number.isFinite(worldX) || !Number.isFinite(worldY)) {
      console.error('[Camera] Invalid world coordinates:', { worldX, worldY })
      return
    }
    this._anchorScreenX = screenX
    this._anchorScreenY = screenY
    this._anchorWorldX = worldX
    this._anchorWorldY = worldY
    this._hasAnchor = true
    this._targetZoom = target
    const [newPanX, newPanY] = [screenX / target - worldX, screenY / target - worldY]
    if (!Number.isFinite(newPanX) || !Number.isFinite(newPanY)) {
      console.error('[Camera] Invalid pan targets:', { newPanX, newPanY })
      return
    }
    this._targetPanX = newPanX
    this._targetPanY = newPanY
  }

  get isAnimating(): boolean {
    // With an anchor the pan follows from the zoom, so the zoom alone decides.
    return (
      this._zoom !== this._targetZoom ||
      (!this._hasAnchor && (this._panX !== this._targetPanX || this._panY !== this._targetPanY))
    )
  }

  /** One step of a smooth zoom. Says whether the view changed. */
  update(): boolean {
    if (this.config.smoothingFactor === 0) return false
    // With the default 0.6 a frame covers 0.4 of the way: from 1 towards 2 the zoom goes to 1.4,
    // then 1.64.
    const step = 1 - this.config.smoothingFactor
    const towards = (value: number, target: number) =>
      Math.abs(target - value) > snapDistance ? value + (target - value) * step : target
    const before = [this._zoom, this._panX, this._panY]
    this._zoom = towards(this._zoom, this._targetZoom)
    // The pan is computed from the zoom just stepped. Easing both separately would let the held
    // point drift between frames.
    if (this._hasAnchor) {
      this._panX = this._anchorScreenX / this._zoom - this._anchorWorldX
      this._panY = this._anchorScreenY / this._zoom - this._anchorWorldY
      if (!this.isAnimating) this.dropAnchor()
    } else {
      this._panX = towards(this._panX, this._targetPanX)
      this._panY = towards(this._panY, this._targetPanY)
    }
    // The frame that lands on the target still counts as a change; the one after it returns false.
    const isChanged = [this._zoom, this._panX, this._panY].some((value, index) => value !== before[index])
    if (isChanged) this.changed()
    return isChanged
  }

  /** The rectangle in the middle of the view, never larger than it is. */
  zoomToFit(x: number, y: number, width: number, height: number, padding = 40): void {
    const [roomX, roomY] = [this._viewportWidth - 2 * padding, this._viewportHeight - 2 * padding]
    // The tighter side decides, and the 1 prevents enlarging. `minZoom` still holds, so a huge
    // rectangle may reach beyond the view.
    const zoom = this.clampZoom(Math.min(roomX / width, roomY / height, 1))
    this.jump(
      zoom,
      this._viewportWidth / 2 / zoom - (x + width / 2),
      this._viewportHeight / 2 / zoom - (y + height / 2),
    )
  }

  /** From the world to the screen, and back. */
  get viewProjMatrix(): Matrix {
    this.renewMatrices()
    return this._viewProjMatrix
  }

  get inverseViewProjMatrix(): Matrix {
    this.renewMatrices()
    // Inverted on the first request after a change, then kept until the next.
    this._inverseViewProjMatrix ??= invert(this._viewProjMatrix)
    return this._inverseViewProjMatrix
  }

  private renewMatrices(): void {
    if (!this._matricesDirty) return
    this._viewMatrix = { ...identity, e: this._panX, f: this._panY }
    this._projMatrix = { ...identity, a: this._zoom, d: this._zoom }
    // The pan acts before the zoom, as in `worldToScreen`; the other order would leave the pan
    // unscaled.
    this._viewProjMatrix = multiply(this._projMatrix, this._viewMatrix)
    this._matricesDirty = false
  }

  private dropAnchor(): void {
    this._hasAnchor = false
    // The pan reached by way of the anchor becomes the target, or the next `update` would ease
    // towards a slightly different one.
    this._targetPanX = this._panX
    this._targetPanY = this._panY
  }

  private jump(zoom: number, panX: number, panY: number): void {
    // Targets move along with the values, so that `update` does not pull the view back.
    this._zoom = this._targetZoom = zoom
    this._panX = this._targetPanX = panX
    this._panY = this._targetPanY = panY
    this._hasAnchor = false
    this.changed()
  }

  private changed(): void {
    // Comes first, because a listener may read the matrices during the call.
    this.invalidateMatrices()
    this.notifyChange()
  }

  private invalidateMatrices(): void {
    this._matricesDirty = true
    // `renewMatrices` does not touch the inverse, so it has to be cleared here.
    this._inverseViewProjMatrix = undefined
  }

  private notifyChange(): void {
    for (const callback of this.onChangeCallbacks) callback()
  }
}
