/*
 * Keeps finished layer surfaces in memory under a byte limit, so a layer whose signature is
 * unchanged need not be drawn again. The order of the map serves as the order of use: lookups and
 * stores move an entry to the end, and eviction starts at the front.
 */
import type { Surface } from './ScratchPool'

type Raster = { signature: string; surface: Surface; bytes: number }

/** Finished layers by their id, up to a number of bytes. */
export class LayerRasterCache {
  private readonly rasters = new Map<string, Raster>()
  private readonly maxBytes: number
  private bytes = 0
  private hits = 0
  private misses = 0
  private evictions = 0

  constructor({ maxBytes = 0 }: { maxBytes?: number }) {
    this.maxBytes = maxBytes
  }

  /** Whether a few layers as large as the photo have room. */
  fitsDocument(width: number, height: number): boolean {
    return width * height * 4 * 2 <= this.maxBytes
  }

  get(id: string, signature: string): Surface | undefined {
    const found = this.rasters.get(id)
    // A stale raster counts as a miss but stays, and keeps its bytes, until it is replaced,
    // evicted or pruned.
    if (found?.signature !== signature) {
      this.misses += 1
      return undefined
    }
    this.hits += 1
    // The one that was asked for last goes last.
    this.rasters.delete(id)
    this.rasters.set(id, found)
    return found.surface
  }

  /** Says whether it was taken. */
  put(id: string, signature: string, surface: Surface): boolean {
    const bytes = surface.canvas.width * surface.canvas.height * 4
    // The former raster goes even when the new one turns out too large, so outdated pixels never
    // linger.
    this.drop(id)
    if (bytes > this.maxBytes) return false
    this.rasters.set(id, { signature, surface, bytes })
    this.bytes += bytes
    // The newest entry is last and fits alone, so this stops before reaching it.
    for (const [oldest] of this.rasters) {
      if (this.bytes <= this.maxBytes) break
      this.drop(oldest)
      this.evictions += 1
    }
    return true
  }

  pruneTo(ids: ReadonlySet<string>): void {
    for (const id of this.rasters.keys()) if (!ids.has(id)) this.drop(id)
  }

  stats() {
    const { bytes, hits, misses, evictions } = this
    return { bytes, entries: this.rasters.size, hits, misses, evictions }
  }

  clear(): void {
    for (const id of this.rasters.keys()) this.drop(id)
  }

  private drop(id: string): void {
    const raster = this.rasters.get(id)
    if (!raster) return
    this.rasters.delete(id)
    this.bytes -= raster.bytes
    // Blanks the canvas for whoever still holds this surface.
    raster.surface.canvas.width = raster.surface.canvas.height = 0
  }
}
