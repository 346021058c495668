import { type Text, text } from '~/packages/core/text'

export type CuratedPalette = { name: Text; colors: string[] }

/** Colours that go together, for whoever has none of their own. */
export const curatedPalettes: CuratedPalette[] = [
  {
    name: text('editor:curatedPalettes.sunsetSky', 'Sunset Sky'),
    colors: ['#F5E6B8', '#F0A830', '#4A7FB5', '#2C3E8C', '#1A1F3A'],
  },
  {
    name: text('editor:curatedPalettes.lavenderBliss', 'Lavender Bliss'),
    colors: ['#E8C9A0', '#E89BBF', '#9B72B0', '#6B3A7D', '#4A2060'],
  },
  {
    name: text('editor:curatedPalettes.tropicalHeat', 'Tropical Heat'),
    colors: ['#F5E0C8', '#F2CBA6', '#E87040', '#D44830', '#C03020'],
  },
  {
    name: text('editor:curatedPalettes.brightHarmony', 'Bright Harmony'),
    colors: ['#1A3A4A', '#6B5FAD', '#B8A8D8', '#E8D8E8', '#A8B830'],
  },
  {
    name: text('editor:curatedPalettes.softNaturals', 'Soft Naturals'),
    colors: ['#6B6B5A', '#C8C8A0', '#A0A870', '#2A4A50', '#1A3040'],
  },
  {
    name: text('editor:curatedPalettes.earthyTones', 'Earthy Tones'),
    colors: ['#8B8040', '#4A3820', '#F0E8C8', '#C07838', '#8B4020'],
  },
  {
    name: text('editor:curatedPalettes.oceanSunset', 'Ocean Sunset'),
    colors: ['#4A8AB8', '#3060D0', '#E89030', '#D06020', '#B04010'],
  },
  {
    name: text('editor:curatedPalettes.boldContrast', 'Bold Contrast'),
    colors: ['#8B1A20', '#D04838', '#B89868', '#6888A8', '#4A6888'],
  },
  {
    name: text('editor:curatedPalettes.warmNeutrals', 'Warm Neutrals'),
    colors: ['#8BA870', '#C8C890', '#F0E8C8', '#E8D8B0', '#C0A870'],
  },
  {
    name: text('editor:curatedPalettes.pastelDreams', 'Pastel Dreams'),
    colors: ['#7848A0', '#D870A8', '#F0B8D0', '#C8D0E8', '#88A8D0'],
  },
  {
    name: text('editor:curatedPalettes.tropicalVibes', 'Tropical Vibes'),
    colors: ['#2A4050', '#38A088', '#D8B848', '#D07038', '#C04830'],
  },
  {
    name: text('editor:curatedPalettes.freshBreeze', 'Fresh Breeze'),
    colors: ['#5838A0', '#4878D0', '#D06020', '#A03020', '#801820'],
  },
  {
    name: text('editor:curatedPalettes.deepElegance', 'Deep Elegance'),
    colors: ['#D070A0', '#A82030', '#989898', '#A8A0A0', '#401828'],
  },
  {
    name: text('editor:curatedPalettes.redAutumn', 'Red Autumn'),
    colors: ['#C1440E', '#E77728', '#F2A93B', '#D4A55A', '#8B4513'],
  },
  {
    name: text('editor:curatedPalettes.oceanBlue', 'Ocean Blue'),
    colors: ['#1A5276', '#2E86C1', '#5DADE2', '#AED6F1', '#154360'],
  },
  {
    name: text('editor:curatedPalettes.candyShop', 'Candy Shop'),
    colors: ['#FF6B6B', '#FFD700', '#FF8C00', '#C71585', '#FF69B4'],
  },
  {
    name: text('editor:curatedPalettes.deepWood', 'Deep Wood'),
    colors: ['#C8A882', '#8B7355', '#5D4E37', '#4A5A28', '#6B8E4E'],
  },
  {
    name: text('editor:curatedPalettes.lilacWine', 'Lilac Wine'),
    colors: ['#4A3070', '#6848A8', '#8060C0', '#9878D0', '#A890E0'],
  },
  {
    name: text('editor:curatedPalettes.firstLove', 'First Love'),
    colors: ['#E85860', '#D84848', '#C83838', '#B82828', '#D8E0F0'],
  },
  {
    name: text('editor:curatedPalettes.sunsetGold', 'Sunset Gold'),
    colors: ['#D8A030', '#C89028', '#E8A838', '#D08830', '#A06820'],
  },
  {
    name: text('editor:curatedPalettes.forestGreen', 'Forest Green'),
    colors: ['#1E8449', '#27AE60', '#2ECC71', '#82E0AA', '#0B5345'],
  },
  {
    name: text('editor:curatedPalettes.midnight', 'Midnight'),
    colors: ['#E8F0D0', '#3050A0', '#384868', '#506078', '#D0D8E0'],
  },
  {
    name: text('editor:curatedPalettes.coralReef', 'Coral Reef'),
    colors: ['#D04030', '#2050A0', '#30B868', '#E89020', '#20C8A0'],
  },
]
