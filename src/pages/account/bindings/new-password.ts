/** What is wrong with a new password and its repetition; empty when nothing is. */
export function getValidationText(password: string, rePassword: string): string {
  if (password.trim() === '' || rePassword.trim() === '') return '密码不能为空'
  return password === rePassword ? '' : '两次输入的密码不一致'
}
