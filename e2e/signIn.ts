import { expect, type Page } from '@playwright/test'

const PASSWORD = 'a good secret'

export const newAddress = (name: string) => `${name}.${Math.random().toString(36).slice(2)}@example.com`

export async function newAccount({ request }: Page, name: string): Promise<{ email: string; userId: string }> {
  const email = newAddress(name)
  const answer = await request.post('/backend/auth/v1/signup', { data: { email, password: PASSWORD } })
  return { email, userId: (await answer.json()).user.id }
}

export async function enter(page: Page, email: string, password: string) {
  await page.getByTestId('email-input').fill(email)
  await page.getByTestId('password-input').fill(password)
  await page.getByTestId('email-submit').click()
}

export async function signIn(page: Page, email: string) {
  await page.goto('/signin')
  await enter(page, email, PASSWORD)
  await expect(page).toHaveURL(/\/lobby$/)
}
