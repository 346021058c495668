export type TimedFrame = { canvas: HTMLCanvasElement | OffscreenCanvas; timestamp: number }
/** What gives the frames of a film in their order, from a time in seconds. */
export type FrameSink = { canvases: (start: number) => AsyncGenerator<TimedFrame, void, unknown> }

const tolerance = 1e-6

/** Reads a film forwards, frame by frame. Whoever goes back begins anew. */
export class FrameCursor {
  private readonly sink: FrameSink
  private iter: AsyncGenerator<TimedFrame, void, unknown> | undefined
  private held: TimedFrame | undefined
  private pending: TimedFrame | undefined
  private lastTime = -Infinity

  constructor(sink: FrameSink) {
    this.sink = sink
  }

  /** The frame that is seen at a time in seconds; none before the first. */
  async getCanvas(time: number): Promise<TimedFrame | undefined> {
    const wanted = Math.max(0, time)
    if (!this.iter || wanted < this.lastTime - tolerance) {
      await this.iter?.return()
      this.iter = this.sink.canvases(wanted)
      this.held = undefined
      this.pending = undefined
    }
    this.lastTime = wanted
    for (;;) {
      if (!this.pending) {
        // Frames follow each other.
        // oxlint-disable-next-line no-await-in-loop
        const next = await this.iter.next()
        this.pending = next.done ? undefined : next.value
      }
      if (!this.pending || this.pending.timestamp > wanted + tolerance) break
      this.held = this.pending
      this.pending = undefined
    }
    return this.held
  }

  async dispose(): Promise<void> {
    const { iter } = this
    this.iter = undefined
    this.held = undefined
    this.pending = undefined
    this.lastTime = -Infinity
    await iter?.return()
  }
}
