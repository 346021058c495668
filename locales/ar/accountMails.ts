/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'أكّد عنوانك',
  confirmSignUpText: 'مرحبًا بك في {{product}}. أكّد أن هذا العنوان لك، ويصبح حسابك جاهزًا.',
  confirmAddress: 'تأكيد العنوان',
  signInLink: 'رابط تسجيل الدخول',
  signInLinkText: 'افتح هذا الرابط لتسجيل الدخول إلى {{product}}. يعمل مرة واحدة، لمدة 15 دقيقة.',
  signIn: 'تسجيل الدخول',
  newPassword: 'اختر كلمة مرور جديدة',
  newPasswordText: 'طلب أحدهم كلمة مرور جديدة لحسابك في {{product}}. إن لم تكن أنت، فلا حاجة إلى أي إجراء.',
  choosePassword: 'اختيار كلمة المرور',
  hasAccount: 'لديك حساب بالفعل',
  hasAccountText: 'حاول أحدهم التسجيل في {{product}} بهذا العنوان، وله حساب بالفعل. يسجّل هذا الرابط دخولك.',
  noAccount: 'لا يوجد حساب بهذا العنوان',
  noAccountText: 'أراد أحدهم تسجيل الدخول إلى {{product}} بهذا العنوان، لكن ليس له حساب. يمكنك إنشاء حساب.',
  createAccount: 'إنشاء حساب',
}
