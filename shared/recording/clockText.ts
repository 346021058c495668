/** How long something has been going on: "1:05", or "1:04:09" from an hour on. */
export function clockText(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000)
  const twoSigns = (value: number) => String(value % 60).padStart(2, '0')
  const minutes = Math.floor(seconds / 60)
  return minutes < 60
    ? `${minutes}:${twoSigns(seconds)}`
    : `${Math.floor(minutes / 60)}:${twoSigns(minutes)}:${twoSigns(seconds)}`
}
