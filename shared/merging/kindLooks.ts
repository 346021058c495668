import { Image, type LucideIcon, Palette, QrCode, Shapes, Star, Type, Video } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { PlaceholderKind } from './placeholderKind'

/** `label` names all of a kind, `one` what a single field is filled with. */
export const kindLooks: Record<PlaceholderKind, { icon: LucideIcon; label: Text; one: Text }> = {
  text: {
    icon: Type,
    label: text('editor:placeholdersPanel.type.text', 'Text'),
    one: text('editor:placeholdersPanel.one.text', 'Text'),
  },
  image: {
    icon: Image,
    label: text('editor:placeholdersPanel.type.image', 'Images'),
    one: text('editor:placeholdersPanel.one.image', 'Image'),
  },
  logo: {
    icon: Star,
    label: text('editor:placeholdersPanel.type.logo', 'Logos'),
    one: text('editor:placeholdersPanel.one.logo', 'Logo'),
  },
  video: {
    icon: Video,
    label: text('editor:placeholdersPanel.type.video', 'Videos'),
    one: text('editor:placeholdersPanel.one.video', 'Video'),
  },
  color: {
    icon: Palette,
    label: text('editor:placeholdersPanel.type.color', 'Colors'),
    one: text('editor:placeholdersPanel.one.color', 'Color'),
  },
  qr: {
    icon: QrCode,
    label: text('editor:placeholdersPanel.type.qr', 'QR codes'),
    one: text('editor:placeholdersPanel.one.qr', 'QR code'),
  },
  shape: {
    icon: Shapes,
    label: text('editor:placeholdersPanel.type.shape', 'Shapes'),
    one: text('editor:placeholdersPanel.one.shape', 'Shape'),
  },
}
