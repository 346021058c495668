import { Image, type LucideIcon, Palette, QrCode, Shapes, Star, Type, Video } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { PlaceholderKind } from './placeholderKind'

export const kindLooks: Record<PlaceholderKind, { icon: LucideIcon; label: Text }> = {
  text: { icon: Type, label: text('editor:placeholdersPanel.type.text', 'Text') },
  image: { icon: Image, label: text('editor:placeholdersPanel.type.image', 'Pictures') },
  logo: { icon: Star, label: text('editor:placeholdersPanel.type.logo', 'Logos') },
  video: { icon: Video, label: text('editor:placeholdersPanel.type.video', 'Films') },
  color: { icon: Palette, label: text('editor:placeholdersPanel.type.color', 'Colours') },
  qr: { icon: QrCode, label: text('editor:placeholdersPanel.type.qr', 'QR codes') },
  shape: { icon: Shapes, label: text('editor:placeholdersPanel.type.shape', 'Shapes') },
}
