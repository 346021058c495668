export type StylePreset = {
  id: string
  name: string
  primaryColor: string
  secondaryColor: string
  accentColor: string
  /** As style sheets write them; the first family counts. */
  headingFont: string
  fontFamily: string
  /** Words with commas between them. */
  tone: string
  documentTypes: string[]
}

/** Looks that a wish can name without a template or a brand behind it. */
export const stylePresets: StylePreset[] = [
  {
    id: 'minimal',
    name: 'Minimal',
    primaryColor: '#111111',
    secondaryColor: '#6b7280',
    accentColor: '#e5e7eb',
    headingFont: 'Inter, sans-serif',
    fontFamily: 'Inter, sans-serif',
    tone: 'minimal, clean, modern, light, simple',
    documentTypes: ['poster', 'presentation', 'document'],
  },
  {
    id: 'elegant',
    name: 'Elegant',
    primaryColor: '#1f2937',
    secondaryColor: '#b08d57',
    accentColor: '#f5efe6',
    headingFont: '"Playfair Display", serif',
    fontFamily: "'Source Serif 4', serif",
    tone: 'elegant, luxurious, classic, calm, refined',
    documentTypes: ['invitation', 'menu', 'certificate'],
  },
  {
    id: 'bold',
    name: 'Bold',
    primaryColor: '#e11d48',
    secondaryColor: '#111111',
    accentColor: '#facc15',
    headingFont: 'Anton, sans-serif',
    fontFamily: 'Inter, sans-serif',
    tone: 'bold, loud, energetic, dramatic, vibrant',
    documentTypes: ['poster', 'social', 'banner'],
  },
  {
    id: 'playful',
    name: 'Playful',
    primaryColor: '#f97316',
    secondaryColor: '#8b5cf6',
    accentColor: '#22d3ee',
    headingFont: "'Baloo 2', sans-serif",
    fontFamily: 'Nunito, sans-serif',
    tone: 'playful, colourful, colorful, fun, friendly',
    documentTypes: ['social', 'flyer', 'invitation'],
  },
  {
    id: 'natural',
    name: 'Natural',
    primaryColor: '#3f6212',
    secondaryColor: '#a16207',
    accentColor: '#f3ead7',
    headingFont: "'Source Serif 4', serif",
    fontFamily: 'Nunito, sans-serif',
    tone: 'natural, warm, organic, rustic, earthy, green',
    documentTypes: ['menu', 'label', 'flyer'],
  },
  {
    id: 'vintage',
    name: 'Vintage',
    primaryColor: '#7c2d12',
    secondaryColor: '#b45309',
    accentColor: '#fdf0d5',
    headingFont: '"Playfair Display", serif',
    fontFamily: "'Source Serif 4', serif",
    tone: 'vintage, retro, nostalgic, old',
    documentTypes: ['poster', 'label', 'menu'],
  },
  {
    id: 'corporate',
    name: 'Corporate',
    primaryColor: '#1d4ed8',
    secondaryColor: '#0f172a',
    accentColor: '#dbeafe',
    headingFont: 'Inter, sans-serif',
    fontFamily: 'Inter, sans-serif',
    tone: 'corporate, professional, serious, cool, formal',
    documentTypes: ['presentation', 'document', 'brochure'],
  },
]
