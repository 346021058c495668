/*
 * Drives the camera by hand, with calls of `update` in place of real frames, and compares where
 * points land on the screen.
 */
import { expect, it, vi } from 'vitest'
import { Camera } from './Camera'

const settle = (camera: Camera) => {
  // The condition does the work; the limit ends the loop should the camera never come to rest.
  for (let frame = 0; frame < 200 && camera.update(); frame += 1);
}

it('adds up fast turns of the wheel, and holds the point under the pointer at every step', () => {
  const camera = new Camera({ wheelSensitivity: 0.001 })
  camera.setState({ panX: 30, panY: -20 })
  const world = camera.screenToWorld(200, 100)
  for (let turn = 0; turn < 3; turn += 1) camera.zoomToCursorSmooth(-100, 200, 100)
  for (let frame = 0; frame < 5; frame += 1) {
    camera.update()
    expect(camera.worldToScreen(world.x, world.y).x).toBeCloseTo(200)
  }
  settle(camera)
  // Three turns of -100 at 0.001 each multiply the target by exp(0.1), together exp(0.3).
  expect(camera.zoom).toBeCloseTo(Math.exp(0.3))
  expect(camera.worldToScreen(world.x, world.y).y).toBeCloseTo(100)
  expect(camera.isAnimating).toBe(false)
})

it('takes a wild turn of the wheel for a large one, and ignores what is no number', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const wild = new Camera({ wheelSensitivity: 0.001 })
  wild.zoomToCursorSmooth(-10_000, 0, 0)
  settle(wild)
  // The wheel is cut to -1000, and 1000 × 0.001 gives exp(1).
  expect(wild.zoom).toBeCloseTo(Math.E)
  wild.zoomToCursorSmooth(Number.NaN, 0, 0)
  expect(wild.update()).toBe(false)
  expect(warn).toHaveBeenCalledOnce()
})

it('zooms at once without smoothing', () => {
  const camera = new Camera({ smoothingFactor: 0, wheelSensitivity: 0.001 })
  camera.zoomToCursorSmooth(-1000, 50, 50)
  expect(camera.zoom).toBeCloseTo(Math.E)
  expect(camera.update()).toBe(false)
})

it('fits a rectangle into the middle and never enlarges it', () => {
  const camera = new Camera()
  camera.zoomToFit(100, 100, 200, 100)
  expect(camera.zoom).toBe(1)
  // The middle of the rectangle is (200, 150), that of the default 800 × 600 view (400, 300).
  expect(camera.worldToScreen(200, 150)).toEqual({ x: 400, y: 300 })
  camera.zoomToFit(0, 0, 7200, 100, 40)
  // 800 less twice 40 leaves 720, and 720 / 7200 is 0.1.
  expect(camera.zoom).toBe(0.1)
})
