import type { BrandColorRole } from './brandEntries'

/** How words begin by which people say in their own language what a color is for. English ones are read more closely. */
const purposes: [beginnings: string, role: BrandColorRole][] = [
  [
    'hintergr|bakgr|baggr|tausta|achtergr|fon[ds]{1,2}(?!\\p{L})|arrière-plan|fondo|sfond|fundo|tło|tła|pozad|ozadj|arka ?plan|latar|nền|φόντ|фон|позадин|' +
      'רקע|خلفي|الخلفي|पृष्ठभूमि|बैकग्राउंड|পটভূমি|ব্যাকগ্রাউন্ড|พื้นหลัง|背景|배경',
    'background',
  ],
  [
    'text(?!ur)|teks(?!tur)|fließtext|brødtekst|brödtext|überschr|overskr|rubrik|otsik|leipäteks|titre|t[ií]tulo|t[ií]tol|titol|titel|tittel|title|heading|' +
      'testo|besedil|naslov|nadpis|nagłów|tytuł|metin|başlı|judul|tajuk|văn bản|chữ|tiêu đề|κείμεν|τίτλ|текст|заголов|наслов|' +
      'טקסט|כותר|نص|النص|عنوان|العن|टेक्स्ट|शीर्षक|টেক্সট|লেখা|শিরোনাম|ข้อความ|หัวข้อ|文字|文本|正文|标题|本文|見出し|テキスト|텍스트|본문|제목',
    'text',
  ],
  [
    '(?:button|link)s?(?!\\p{L})|akzent|aksen|accent|acent|akcent|korost|destaqu|destac|naglas|poudar|zvýraz|wyróżn|vurgu|nhấn|έμφασ|акцент|выделен|' +
      'schaltfl|knapp|knap|painik|bouton|bot[oó]n|bot[aã]o|botões|pulsant|przycisk|tlačid|gumb|dugm|düğme|tombol|butang|nút|κουμπ|кнопк|дугм|' +
      'הדגש|כפתור|تمييز|زر|أزرار|الأزرار|एक्सेंट|बटन|অ্যাকসেন্ট|বোতাম|เน้น|ปุ่ม|强调|按钮|アクセント|強調|ボタン|강조|버튼',
    'accent',
  ],
]
const ranks: [beginnings: string, role: BrandColorRole][] = [
  [
    'haupt|primär|primær|primair|primar|primár|princip|hoved|huvud|ensisij|hoofd|główn|podstaw|hlavn|glavn|ana renk|birincil|utama|chính|κύρι|' +
      'основн|главн|ראשי|أساسي|رئيسي|الأساسي|الرئيسي|मुख्य|প্রধান|หลัก|主|メイン|プライマリ|주요|기본',
    'primary',
  ],
  [
    'sekund|secund|second|toissij|drugorz|drugotn|vedľajš|ikincil|phụ|δευτερ|вторич|дополнит|секунд|משני|ثانوي|الثانوي|द्वितीयक|গৌণ|รอง|' +
      '次要|辅助|サブ|セカンダリ|보조',
    'secondary',
  ],
]

/** A color that is not for something. */
export const denials = new RegExp(
  '(?<!\\p{L})(?:not?|never|without|except|nicht|keine?|ohne|ikke|uten|uden|inte|utan|niet|geen|pas|sans|nunca|não|sem|sin|senza|non|nie|bez|' +
    'ne|не|без)(?!\\p{L})',
  'iu',
)

/** Scripts without gaps between their words have them anywhere. */
const patternsOf = (table: typeof purposes) =>
  table.map(([beginnings, role]): [RegExp, BrandColorRole] => [
    new RegExp(`(?<![\\p{Script=Latin}\\p{Script=Cyrillic}\\p{Script=Greek}])(?:${beginnings})`, 'iu'),
    role,
  ])
const [purposePatterns, rankPatterns] = [patternsOf(purposes), patternsOf(ranks)]

/** What a color is for in words of any language, where they name one thing alone: "Texte sur fond clair" may mean either. */
export function colorRoleInWords(words: string): BrandColorRole | undefined {
  const found = purposePatterns.filter(([pattern]) => pattern.test(words))
  if (found.length > 1) return undefined
  return (found[0] ?? rankPatterns.find(([pattern]) => pattern.test(words)))?.[1]
}
