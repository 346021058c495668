/** The kind by which the rules of templates name an element; several types may be one kind to people. */
export const kindOfType = {
  text: 'text',
  image: 'image',
  'clip-frame': 'image',
  logo: 'logo',
  icon: 'icon',
  video: 'video',
  rectangle: 'shape',
  circle: 'shape',
  shape: 'shape',
  'svg-path': 'shape',
  qrcode: 'qrCode',
  table: 'table',
  chart: 'chart',
  group: 'group',
  frame: 'group',
} as const

const kinds: Record<string, string | undefined> = kindOfType

export const kindOf = (type: string): string => kinds[type] ?? type
