/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: '确认你的地址',
  confirmSignUpText: '欢迎使用 {{product}}。确认此地址属于你，账户即可使用。',
  confirmAddress: '确认地址',
  signInLink: '你的登录链接',
  signInLinkText: '打开此链接登录 {{product}}。它只能使用一次，15 分钟内有效。',
  signIn: '登录',
  newPassword: '选择新密码',
  newPasswordText: '有人为你的 {{product}} 账户申请了新密码。如果不是你，无需任何操作。',
  choosePassword: '选择密码',
  hasAccount: '你已有账户',
  hasAccountText: '有人尝试用此地址注册 {{product}}，但它已有账户。此链接可让你登录。',
  noAccount: '此地址没有账户',
  noAccountText: '有人想用此地址登录 {{product}}，但它没有账户。你可以创建一个。',
  createAccount: '创建账户',
}
