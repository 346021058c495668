/*
 * Lists the moods a music search can start from, as plain data. Each entry joins a translatable
 * label, an icon and a pair of style classes to the search words in query, which don't go through
 * the translations and so stay the same whatever language the label is shown in.
 */
import { Coffee, Drum, Heart, type LucideIcon, Mountain, PartyPopper, Zap } from 'lucide-react'
import { type Text, text } from '~/packages/core/text'

/** A mood, with the words that find music for it. */
export type MusicPreset = { id: string; label: Text; query: string; icon: LucideIcon; colors: [string, string] }

/**
 * In colors the background class comes first and the text class second; the tuple type fixes their
 * number, not their order.
 */
export const musicPresets: MusicPreset[] = [
  {
    id: 'calm',
    label: text('videos:picker.musicPreset.calm.label', 'Calm'),
    query: 'calm ambient',
    icon: Mountain,
    colors: ['bg-teal-soft', 'text-teal-text'],
  },
  {
    id: 'happy',
    label: text('videos:picker.musicPreset.happy.label', 'Happy'),
    query: 'happy upbeat',
    icon: PartyPopper,
    colors: ['bg-amber-soft', 'text-amber-text'],
  },
  {
    id: 'energetic',
    label: text('videos:picker.musicPreset.energetic.label', 'Energetic'),
    query: 'energetic electronic',
    icon: Zap,
    colors: ['bg-orange-soft', 'text-orange-text'],
  },
  {
    id: 'warm',
    label: text('videos:picker.musicPreset.warm.label', 'Warm'),
    query: 'warm acoustic',
    icon: Coffee,
    colors: ['bg-pink-soft', 'text-pink-text'],
  },
  {
    id: 'emotional',
    label: text('videos:picker.musicPreset.emotional.label', 'Emotional'),
    query: 'emotional piano',
    icon: Heart,
    colors: ['bg-purple-soft', 'text-purple-text'],
  },
  {
    id: 'epic',
    label: text('videos:picker.musicPreset.epic.label', 'Epic'),
    query: 'epic cinematic',
    icon: Drum,
    colors: ['bg-blue-soft', 'text-blue-text'],
  },
]
