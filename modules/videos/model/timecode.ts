const two = (value: number) => String(value).padStart(2, '0')

/** Which frame of its second is seen at a time, in two digits. */
export const frameOf = (ms: number, fps: number): string => two(Math.floor((ms % 1000) / (1000 / fps)))

/** The time as the editor shows it: with hours where there are some, and with frames where they count. */
export function formatTimecode(ms: number, fps = 30, withFrames = false): string {
  const all = Math.floor(ms / 1000)
  const [hours, minutes, seconds] = [Math.floor(all / 3600), Math.floor((all % 3600) / 60), all % 60]
  const time = [...(hours > 0 ? [hours] : []), minutes, seconds].map(two)
  return [...time, ...(withFrames ? [frameOf(ms, fps)] : [])].join(':')
}

export function formatMinutesSeconds(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  return `${Math.floor(seconds / 60)}:${two(seconds % 60)}`
}

/** The beginning of the frame that is seen at a time. Rounding must not lose one. */
export const toFrame = (ms: number, fps: number): number => (Math.floor((ms * fps) / 1000 + 0.001) * 1000) / fps
