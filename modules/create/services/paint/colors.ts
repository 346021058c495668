const hexPair = (value: number) => Math.round(value).toString(16).padStart(2, '0')

/** The colour at an opacity in percent, which replaces an opacity of its own. Names of colours stay as they are. */
export function colorWithOpacity(color: string | undefined, opacity?: number): string {
  if (!color || color === 'transparent') return 'transparent'
  if (opacity === undefined || opacity >= 100) return color
  const alpha = opacity / 100
  if (/^(rgba|hsla)\(/i.test(color)) return color.replace(/[^,/]*\)$/, ` ${alpha})`)
  const plain = /^(rgb|hsl)\((.*)\)$/i.exec(color)
  if (plain) return `${plain[1]}a(${plain[2]}, ${alpha})`
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(color)
  if (!hex) return color
  const [red, green, blue] = hex.slice(1).map((pair) => Number.parseInt(pair, 16))
  return `rgba(${red}, ${green}, ${blue}, ${alpha})`
}

export function splitRgbaColor(color: string): { hex: string; opacity: number } {
  if (color.startsWith('#')) return { hex: color, opacity: 100 }
  const parts = /^rgba\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)\s*(?:,\s*([\d.]+)\s*)?\)$/.exec(color)
  if (!parts) return { hex: '#000000', opacity: 25 }
  const [red, green, blue] = parts.slice(1, 4).map(Number)
  return {
    hex: `#${hexPair(red ?? 0)}${hexPair(green ?? 0)}${hexPair(blue ?? 0)}`,
    opacity: Math.round(Number(parts[4] ?? 1) * 100),
  }
}
