/*
 * Tries out what the editor needs from the browser and reports it in groups of named features with
 * a status. Each check does the real thing on a small scale, such as building a painter or opening
 * a database, and turns failure into a status instead of an error. `testDrawing` runs the storage
 * and font checks side by side, then the drawing check, which is synchronous.
 */
import { type Text, text } from '~/packages/core/text'
import { createPainter } from './createPainter'

export type FeatureStatus = 'working' | 'partial' | 'broken' | 'untested'
export type Feature = { name: Text; status: FeatureStatus; details?: string }
export type FeatureGroup = { name: Text; features: Feature[] }

function drawingFeatures(): Feature[] {
  const canvas = document.createElement('canvas')
  const card = text('editor:support.card', 'Drawing with the graphics card')
  const size = text('editor:support.size', 'Large images')
  try {
    // Builds all three shader programs, so a missing WebGL 2 or a failed link ends in the catch
    // below, with the message as details.
    const { gl, destroy } = createPainter(canvas, [1, 1, 1, 1])
    const info = gl.getExtension('WEBGL_debug_renderer_info')
    const name = String(gl.getParameter(info?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER))
    const longest = Number(gl.getParameter(gl.MAX_TEXTURE_SIZE))
    destroy()
    // Browsers allow only a few live contexts, so this one is given up at once rather than
    // whenever it is collected.
    gl.getExtension('WEBGL_lose_context')?.loseContext()
    // Without a card the processor does its work, and everything takes longer.
    const isSlow = /swiftshader|llvmpipe|software|basic render/i.test(name)
    return [
      { name: card, status: isSlow ? 'partial' : 'working', details: name },
      { name: size, status: longest >= 4096 ? 'working' : 'partial', details: `${longest} px` },
    ]
  } catch (error) {
    const details = error instanceof Error ? error.message : undefined
    return [
      { name: card, status: 'broken', details },
      { name: size, status: 'untested' },
    ]
  }
}

/**
 * Where opening throws at once, the promise rejects, and the caller counts that as false.
 */
const opensDatabase = () =>
  new Promise<boolean>((resolve) => {
    const name = 'drawing-support'
    const opening = indexedDB.open(name)
    opening.addEventListener('error', () => resolve(false))
    opening.addEventListener('success', () => {
      // An open connection would hold up the deletion.
      opening.result.close()
      indexedDB.deleteDatabase(name)
      resolve(true)
    })
  })

async function storageFeatures(): Promise<Feature[]> {
  const isOpen = await opensDatabase().catch(() => false)
  // Without `navigator.storage` or an estimate both numbers become 0, and the room counts as
  // untested.
  const { quota = 0, usage = 0 } = (await navigator.storage?.estimate().catch(() => undefined)) ?? {}
  // In megabytes: a quota of 1,000,000,000 with 850,000,000 used leaves 150, which is partial.
  const free = Math.round((quota - usage) / 1_000_000)
  return [
    {
      name: text('editor:support.storage', 'Keeping work without a connection'),
      status: isOpen ? 'working' : 'broken',
    },
    {
      name: text('editor:support.room', 'Free space'),
      status: !quota ? 'untested' : free > 200 ? 'working' : 'partial',
      details: quota ? `${free} MB` : undefined,
    },
  ]
}

async function fontFeatures(): Promise<Feature[]> {
  // Resolves to an empty list when no declared font face matches, so the length is what tells
  // success.
  const loaded = await document.fonts.load('16px "Golos Text"').catch(() => [])
  const context = document.createElement('canvas').getContext('2d')
  return [
    { name: text('editor:support.fonts', 'Fonts'), status: loaded.length > 0 ? 'working' : 'broken' },
    {
      name: text('editor:support.spacing', 'Letter spacing'),
      status: context && 'letterSpacing' in context ? 'working' : 'partial',
    },
  ]
}

/** What this browser can do, tried at this moment. */
export async function testDrawing(): Promise<FeatureGroup[]> {
  const [files, fonts] = await Promise.all([storageFeatures(), fontFeatures()])
  return [
    { name: text('editor:support.pictures', 'Images'), features: drawingFeatures() },
    { name: text('editor:support.files', 'Storage'), features: files },
    { name: text('editor:support.words', 'Texts'), features: fonts },
  ]
}
