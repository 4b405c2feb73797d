/*
 * These tests follow a profile photo from the file dialog or the camera through cropping and
 * upload to the places that display it. Most of them sign in with a new account, so that no
 * earlier photo or change count gets in the way. The test photos are drawn in the browser with
 * three coloured stripes, and the stored result is sampled at three points, which shows whether
 * cropping and rotation kept the right part. Failures are produced by intercepting requests or by
 * replacing the native camera.
 */
import { expect, type Locator, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { accessToken, newAccount, signIn } from './signIn'
import { test } from './test'

async function openProfile(page: Page, email: string) {
  // An init script only affects pages that are loaded later, so it has to be added before the
  // sign-in and the visit to the profile.
  await page.addInitScript(returningPlayer)
  await signIn(page, email)
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-identity').click()
}

/** Creates a photo file: red on the left, green in the middle, blue on the right. */
async function photo(page: Page, width: number, height: number) {
  // Only serialisable values can leave the page, so the picture comes back as a data URL and is
  // turned into bytes here.
  const dataUrl = await page.evaluate(
    ([width = 0, height = 0]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const context = canvas.getContext('2d')
      for (const [index, colour] of ['#f00', '#0f0', '#00f'].entries()) {
        if (context) context.fillStyle = colour
        // With a width of 1200, the stripes start at 0, 400 and 800 and are 400 pixels wide.
        context?.fillRect((index * width) / 3, 0, width / 3, height)
      }
      return canvas.toDataURL('image/jpeg')
    },
    [width, height],
  )
  // The Base64 data follows the first comma of the data URL.
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(dataUrl.split(',')[1] ?? '', 'base64') }
}

type Upload = { name: string; mimeType: string; buffer: Buffer }

async function pickFromGallery(page: Page, file: Upload) {
  await page.getByTestId('profile-avatar-edit').click()
  // The wait starts before the click and is awaited after it, since the event could otherwise pass
  // unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await page.getByTestId('avatar-source-gallery').click()
  await (await chooser).setFiles(file)
}

/**
 * An uploaded photo has an absolute address. Built-in avatars such as `/avatars/royal.svg` and
 * previews with a `blob:` or `data:` address do not match.
 */
const displayedPhoto = (page: Page): Locator =>
  page.getByTestId('profile-avatar-frame').locator('[data-avf-layer=photo][href^=http]')
const status = (page: Page) => page.getByTestId('profile-avatar-status')

/** Returns the size of a stored photo, and its colours at the left edge, in the middle and at the right edge. */
const samplePixels = (page: Page, url: string) =>
  page.evaluate(async (url) => {
    // The image is fetched and decoded as a blob, because a canvas with an image drawn directly
    // from another origin could not be read.
    const bitmap = await createImageBitmap(await (await fetch(url)).blob())
    const { width, height } = bitmap
    const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')
    context?.drawImage(bitmap, 0, 0)
    // In a photo 1024 pixels wide, the samples lie at about 20, 512 and 1003, well inside the
    // three stripes.
    const colourNames = [0.02, 0.5, 0.98].map((position) => {
      const [red = 0, green = 0, blue = 0] = context?.getImageData(width * position, height / 2, 1, 1).data ?? []
      // JPEG compression shifts colours slightly, so a channel counts as full from 201 instead of
      // exactly 255.
      return red > 200 ? 'red' : green > 200 ? 'green' : blue > 200 ? 'blue' : 'other'
    })
    return { width, height, colours: colourNames.join(' ') }
  }, url)

test('a photo is chosen, cropped, seen by others, changed and removed', async ({ page, browser }) => {
  const { email } = await newAccount(page, 'mira')
  await openProfile(page, email)
  await pickFromGallery(page, await photo(page, 4000, 3000))
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('Photo updated.')
  const firstPhotoUrl = (await displayedPhoto(page).getAttribute('href')) ?? ''
  // A centred square of this photo would reach from 500 to 3500, across the stripe borders at 1333
  // and 2667, so all three colours have to survive the crop.
  expect(await samplePixels(page, firstPhotoUrl)).toEqual({ width: 1024, height: 1024, colours: 'red green blue' })

  // A new context shares no storage with the first, so this is like a second device of the same
  // player. It is not reloaded below, so later changes have to reach it while it is open.
  const otherTab = await (await browser.newContext()).newPage()
  await openProfile(otherTab, email)
  await expect(displayedPhoto(otherTab)).toHaveAttribute('href', firstPhotoUrl)
  // This page belongs to the first context and therefore shares its sign-in and storage.
  const table = await page.context().newPage()
  await table.goto('/game')
  const seat = table.getByTestId('player-seat-P1-avatar-photo')
  await expect(seat).toHaveAttribute('src', firstPhotoUrl)

  await pickFromGallery(page, await photo(page, 1200, 900))
  await page.getByTestId('avatar-crop-rotation').fill('180')
  await page.getByTestId('avatar-crop-save').click()
  // The old photo may stay visible during the upload, so its address has to change before the new
  // one is read.
  await expect(displayedPhoto(page)).not.toHaveAttribute('href', firstPhotoUrl)
  const second = (await displayedPhoto(page).getAttribute('href')) ?? ''
  // Half a turn reverses the order of the stripes.
  expect((await samplePixels(page, second)).colours).toBe('blue green red')
  await expect(displayedPhoto(otherTab)).toHaveAttribute('href', second)
  await expect(seat).toHaveAttribute('src', second)
  await table.close()

  await page.getByTestId('profile-avatar-edit').click()
  await page.getByTestId('avatar-source-remove').click()
  await expect(displayedPhoto(page)).toHaveCount(0)
  await expect(displayedPhoto(otherTab)).toHaveCount(0)
  // The file has to disappear from the storage too, not just from the profile. That can take a
  // moment longer, hence the polling.
  await expect.poll(async () => (await page.request.get(second)).status()).toBe(404)
  await page.getByTestId('profile-avatar-edit').click()
  await expect(page.getByTestId('avatar-source-remove')).toHaveCount(0)
})

test('in browsers that do not report a closed file dialog, the player can go on, and a late photo still counts', async ({
  page,
}) => {
  await page.addInitScript(() => {
    // A capturing listener on the window runs before those on the input, so the app never learns
    // that the dialog was closed.
    const ignore = (event: Event) => event.target instanceof HTMLInputElement && event.stopImmediatePropagation()
    window.addEventListener('cancel', ignore, true)
  })
  await openProfile(page, (await newAccount(page, 'mira')).email)
  await page.getByTestId('profile-avatar-edit').click()
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByTestId('avatar-source-gallery').click(),
  ])
  await expect(page.getByTestId('avatar-source-gallery')).toContainText('Opening…')
  const cancel = page.getByTestId('avatar-source-cancel')
  // A click may come before the menu can be closed, so it is repeated until the menu is gone. The
  // short timeout keeps each try brief.
  await expect(async () => {
    await page.mouse.click(5, 5)
    await expect(cancel).toHaveCount(0, { timeout: 100 })
  }).toPass()
  // The dialog is still open from the browser's point of view, so it can deliver a file after the
  // menu has closed.
  await chooser.setFiles(await photo(page, 600, 600))
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('Photo updated.')
})

test('a long list first loads only the photos of the visible rows', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  const { buffer } = await photo(page, 1024, 1024)
  // A set counts each address once, even if a photo is requested again.
  const requestedPhotos = new Set<string>()
  await page.route('**/public/avatars/**', (route) => {
    requestedPhotos.add(route.request().url())
    return route.fulfill({ body: buffer, contentType: 'image/jpeg' })
  })
  const players = Array.from({ length: 100 }, (_, index) => ({
    user_id: `player-${index}`,
    display_name: `Player ${index}`,
    avatar_url: `http://localhost:3040/backend/storage/v1/object/public/avatars/player-${index}/a.jpg`,
    ...{ rating: 2000 - index, rating_peak: 2000, games_played: 1, games_won: 1, rank: index + 1 },
  }))
  await page.route('**/get_ranked_leaderboard_v1', (route) => route.fulfill({ json: players }))
  await page.goto('/ranked')
  const row = (rank: number) => page.getByTestId(`ranked-row-${rank}`)
  const isLoaded = (rank: number) =>
    row(rank)
      .locator('img')
      .evaluate((image: HTMLImageElement) => image.naturalWidth > 0)
  await expect.poll(() => isLoaded(1)).toBe(true)
  // Requests that are still on their way have to be counted as well, or the limit below would
  // prove little.
  await page.waitForLoadState('networkidle')
  expect(requestedPhotos.size).toBeLessThan(20)
  await row(100).scrollIntoViewIfNeeded()
  await expect.poll(() => isLoaded(100)).toBe(true)
})

test('files that are not images are rejected, and a failed upload shows an error and keeps the old photo', async ({
  page,
}) => {
  await openProfile(page, (await newAccount(page, 'mira')).email)
  const validFile = await photo(page, 600, 600)
  await pickFromGallery(page, validFile)
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('Photo updated.')
  const photoUrl = (await displayedPhoto(page).getAttribute('href')) ?? ''

  await pickFromGallery(page, { name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('milk, bread') })
  await expect(status(page)).toHaveText("That doesn't look like an image. Pick a JPG, PNG, or WEBP photo.")
  // The same text now has the name and type of a photo, so it gets past the first check and fails
  // only when the cropper tries to decode it.
  await pickFromGallery(page, { name: 'notes.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('milk, bread') })
  await expect(page.getByTestId('avatar-crop-error')).toHaveText('Could not open the photo for cropping.')
  await expect(page.getByTestId('avatar-crop-save')).toBeDisabled()
  await page.getByTestId('avatar-crop-cancel').click()

  // This matches uploads but not the display of photos, whose addresses contain
  // `/object/public/avatars/`. The old photo therefore stays visible while uploads fail.
  const storage = '**/backend/storage/v1/object/avatars/**'
  await page.route(storage, (route) => route.abort())
  await pickFromGallery(page, validFile)
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('Could not reach the photo service. Check your connection and try again.')
  await page.getByTestId('profile-avatar-cancel').click()
  await expect(displayedPhoto(page)).toHaveAttribute('href', photoUrl)

  await page.evaluate(() => {
    const key = 'velmora304.progression.v1'
    const record = JSON.parse(localStorage.getItem(key) ?? '{}')
    Object.assign(record, { ownedAvatars: ['avatar_guest', 'avatar_royal'], selectedAvatar: 'avatar_royal' })
    localStorage.setItem(key, JSON.stringify(record))
    // Browsers send this event only to other tabs, so the page that wrote the record has to be
    // told by hand.
    window.dispatchEvent(new StorageEvent('storage', { key }))
  })
  const equippedFrame = page.getByTestId('profile-avatar-frame').locator('[href="/avatars/royal.svg"]')
  await expect(equippedFrame).toBeVisible()
  await pickFromGallery(page, validFile)
  await page.getByTestId('avatar-crop-save').click()
  await expect(page.getByTestId('profile-avatar-save')).toHaveText('Try again')
  await page.getByTestId('profile-avatar-cancel').click()
  await expect(equippedFrame, 'the avatar is taken off for a photo that was saved, not for a try').toBeVisible()

  await pickFromGallery(page, validFile)
  await page.getByTestId('avatar-crop-save').click()
  await expect(page.getByTestId('profile-avatar-save')).toHaveText('Try again')
  // From here on uploads get through, so the next press has to save the photo that failed before,
  // without picking it again.
  await page.unroute(storage)
  await page.getByTestId('profile-avatar-save').click()
  await expect(status(page)).toHaveText('Photo updated.')
  await expect(displayedPhoto(page)).not.toHaveAttribute('href', photoUrl)
})

test('a player who has changed the photo too often reads when the next one can be saved', async ({ page }) => {
  const { email, userId } = await newAccount(page, 'mira')
  await openProfile(page, email)
  const token = await accessToken(page)
  // Changes the profile directly through the backend, which is much quicker than cropping a photo
  // for each change.
  const submitPhoto = (name: string) =>
    page.request.patch(`/backend/rest/v1/profiles?auth_user_id=eq.${userId}`, {
      headers: { authorization: `Bearer ${token}` },
      data: { avatar_url: `${new URL(page.url()).origin}/backend/storage/v1/object/public/avatars/${userId}/${name}` },
    })
  let count = 0
  // Each accepted change gets a new file name. The loop ends at the first refusal, when `count`
  // equals the number of accepted changes.
  while ((await submitPhoto(`${count}.jpg`)).ok()) count += 1
  // A request that fails for some other reason would end the loop at 0, and the message below
  // would then prove nothing about the limit.
  expect(count).toBeGreaterThan(1)
  await pickFromGallery(page, await photo(page, 600, 600))
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('You have changed your photo too often today. Please try again tomorrow.')
})

test('the phone app takes a photo with the camera, and explains a missing permission', async ({ page }) => {
  await page.addInitScript(() => {
    // Each call of the camera takes the oldest answer: a string is returned as the photo, and an
    // error is thrown. An answer therefore has to be queued before the button is pressed.
    const answers: (string | Error)[] = []
    Object.assign(window, {
      cameraAnswers: answers,
      androidBridge: { postMessage() {} },
      Capacitor: {
        isNativePlatform: () => true,
        getPlatform: () => 'android',
        PluginHeaders: [{ name: 'Camera', methods: [{ name: 'getPhoto', rtype: 'promise' }] }],
        async nativePromise(_plugin: string, _method: string, options: { source: string; resultType: string }) {
          const response = answers.shift()
          if (typeof response !== 'string') throw response
          if (options.source !== 'CAMERA' || options.resultType !== 'dataUrl') throw new Error('Not what was asked for')
          return { dataUrl: response, format: 'jpeg' }
        },
      },
    })
  })
  await openProfile(page, (await newAccount(page, 'mira')).email)
  const answerWith = (response: { dataUrl?: string; error?: string }) =>
    page.evaluate(({ dataUrl, error }) => {
      // The error is created inside the page, where the fake camera checks the type of the answer
      // and throws it.
      Reflect.get(window, 'cameraAnswers').push(dataUrl ?? new Error(error))
    }, response)
  const takePhoto = () => page.getByTestId('avatar-source-camera').click()

  await page.getByTestId('profile-avatar-edit').click()
  await answerWith({ error: 'User denied access to camera' })
  await takePhoto()
  await expect(page.getByTestId('avatar-source-status')).toHaveText(
    'Camera access is off. Enable it in your phone settings to take a new photo.',
  )
  await answerWith({ error: 'User cancelled photos app' })
  await takePhoto()
  // Cancelling is the player's own choice, so the earlier message disappears and no new one takes
  // its place.
  await expect(page.getByTestId('avatar-source-status')).toHaveCount(0)

  const { buffer } = await photo(page, 1600, 1200)
  await answerWith({ dataUrl: `data:image/jpeg;base64,${buffer.toString('base64')}` })
  await takePhoto()
  await page.getByTestId('avatar-crop-save').click()
  await expect(status(page)).toHaveText('Photo updated.')
})
