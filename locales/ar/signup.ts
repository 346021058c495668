/*
 * Arabic texts for signing up, from the form and its missing-name hint to the messages shown while
 * an address waits to be confirmed and after it has been.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * The keys match those of the German texts. {{email}} in verificationSent is a slot for the
 * address and has to stay exactly as written, in Latin letters, wherever the Arabic sentence
 * places it.
 */
export default nestTexts({
  title: 'أنشئ حسابك',
  submit: 'إنشاء حساب',
  known: 'هل لديك حساب؟',
  name: 'اسمك',
  nameMissing: 'يعرفك زملاؤك باسمك',
  checkEmailVerify: 'راجع بريدك لتأكيد حسابك',
  verificationSent: 'أرسلنا رابطًا إلى {{email}}. افتحه، وستتابع هذه الصفحة من تلقاء نفسها.',
  verificationSentAgain: 'أرسلنا رسالة تأكيد جديدة. راجع صندوق الوارد.',
  backToInvitation: 'العودة إلى الدعوة',
  otherAddress: 'استخدام عنوان آخر',
  confirmed: 'تم تأكيد عنوانك',
  confirmedElsewhere: 'تم تأكيده على جهاز آخر. سجّل الدخول للمتابعة هنا.',
})
