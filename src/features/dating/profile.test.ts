/*
 * Tests the form for dating profiles in the hands of a new member, an existing member and a
 * matchmaker. They fill it in through the page, then check the submitted `data`, a JSON string
 * inside the request's fields, or the person stored in the demo city. Much of this is about not
 * losing anything: entries survive a refused submission, and values that the form hides or the
 * member didn't touch are sent along unchanged.
 */
import { expect, test } from 'vitest'
import { datingSettings } from '../../../demo/dating/choices'
import { getPerson, people } from '../../../demo/dating/data'
import { openApp } from '../../../test/app'

const dating = 'pages/subPages2/blindDate'
const form = `${dating}/form/userInfo`

/** A real picture, twice as wide as it is high. */
async function photo() {
  // The picture must be one that the browser can decode, since the form crops it before the
  // upload. Other tests here only pass file names.
  const canvas = Object.assign(document.createElement('canvas'), { width: 800, height: 400 })
  canvas.getContext('2d')!.fillRect(0, 0, 800, 400)
  const picture = await new Promise<Blob>((done) => canvas.toBlob((blob) => done(blob!)))
  return new File([picture], 'me.png', { type: 'image/png' })
}

test('a new member corrects a rejected dating profile and appears in the list', async () => {
  // Removing the first person leaves member 1001 without a dating profile, so the centre asks for
  // one. The position is needed later for 定位.
  const app = await openApp(`${dating}/personal`, (city) => void people(city).shift(), {
    position: { lat: 30.2741, lng: 120.1551 },
  })
  await app.see('请先完善您的相亲资料')
  await app.tap('确定')

  await app.choose(['上传图片', '上传封面图(335x445)'], await photo())
  await app.tap('确定')
  // Cropping and encoding take the browser some time, so the test polls for the upload for up to
  // 20 seconds.
  await expect.poll(() => app.sent('&do=uploadFiles'), { timeout: 20_000 }).toHaveLength(1)
  const cover = app.sent('&do=uploadFiles')[0].file as unknown as File
  const { width, height } = await createImageBitmap(cover)
  // The 2:1 picture must arrive in the shape of the cover, 224 / 296 ≈ 0.757. At the full height
  // of 400 that is a width of about 303.
  expect(width / height).toBeCloseTo(224 / 296, 2)

  await app.type('请输入姓名', '林夏')
  await app.tap('女')
  await app.tap('请选择出生日期')
  await app.tap('确认')
  for (const [name, text] of Object.entries({
    身高: '165',
    体重: '51',
    民族: '汉',
    工作职务: '设计师',
    月收入: '9000',
  })) {
    await app.type(`请输入${name}`, text)
  }
  await app.tap('提交')
  await app.see('请填写目前所在地址')
  await app.tap('确定')
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.see('浙江省 青澜市')
  // The number in this text is deliberate: the review rejects the profile for it further down.
  await app.type('请介绍自我', '请打 13900001234')
  await app.tap('提交')
  await app.see('请阅读并同意协议')
  await app.tap('确定')
  await app.tap('阅读并同意')

  app.city.replies.set('&p=dating&do=editMember&type=post&head_id=', () =>
    Response.json({ errno: 1, message: '稍后再试' }),
  )
  await app.tap('提交')
  await app.see('稍后再试')
  await app.tap('确定')
  app.city.replies.clear()
  // Nothing is typed again after the refusal, so success here shows that the form has kept its
  // entries.
  await app.tap('提交')
  await app.see('提交成功')
  await app.pass(3000)
  await app.see('其它功能')

  await app.pass(60_000)
  await app.leaveAndReturn()
  await app.see('文字里留了号码')
  await app.tap('确定')
  await app.type('请介绍自我', '白天画图，傍晚散步。')
  await app.tap('提交')
  await app.pass(3000)
  await app.pass(60_000)
  // The corrected profile is the last person in the city and belongs to the same member.
  expect(people(app.city).at(-1)).toMatchObject({ mid: 1001, state: 'shown' })

  app.switchMember(1004)
  await app.visit(`${dating}/member/all`)
  await app.tap('林夏')
  await app.see('白天画图，傍晚散步。')
})

test('a dating profile that failed to load can be loaded again and then submitted', async () => {
  const get = '&p=dating&do=editMember&type=get'
  const app = await openApp(form, (city) => city.replies.set(get, () => new Response('', { status: 502 })))
  // A form without the stored profile offers no 提交, as its empty fields could otherwise replace
  // the real data.
  expect(app.text()).not.toContain('提交')
  app.city.replies.clear()
  await app.tap('确定')
  await app.tap('没有加载成功，点击重试')
  await app.type('请输入姓名', '林小夏')
  await app.tap('提交')
  const [{ data }] = app.sent('&p=dating&do=editMember&type=post&id=13101&head_id=')
  // Only the name was typed. The phone number and the three photos come from the stored profile
  // and must be sent back with it.
  expect(JSON.parse(data)).toMatchObject({
    realname: '林小夏',
    phone: '13900013101',
    photo: { length: 3 },
    falsename: '',
  })
})

test("an album takes nine photos, and a refused photo doesn't stop the others", async () => {
  let uploads = 0
  const app = await openApp(form, (city) => {
    city.replies.set('&do=uploadFiles', () =>
      Response.json(
        ++uploads === 2
          ? { errno: 1, message: '图片太大' }
          : { errno: 0, data: { img: `/${uploads}.png`, image: 'x' } },
      ),
    )
  })
  // The album already has three photos. Six more are chosen and the second is refused, which makes
  // 3 + 5 = 8.
  await app.choose(['上传图片', '上传照片'], ...[1, 2, 3, 4, 5, 6].map((name) => `${name}.png`))
  await app.see('图片太大')
  await app.tap('确定')
  for (const name of ['7.png', '8.png']) await app.choose(['上传图片', '上传照片'], name)
  await app.see('最多只能上传9张')
  // `7.png` was the seventh upload and filled the album with its ninth photo. `8.png` was turned
  // away before any upload.
  expect(uploads).toBe(7)
})

test('a matchmaker can edit the profile of a member and add a new one', async () => {
  const app = await openApp(`${dating}/index`, () => {}, { position: { lat: 30.2741, lng: 120.1551 } })
  app.switchMember(1014)
  // Gives the latest submission, so it must be called again after each 提交.
  const sent = () => app.requests.filter(({ action }) => action.includes('editMember&type=post')).at(-1)!
  await app.visit(`${dating}/extension`)
  await app.tap('管理小鹿')
  await app.tap('编辑')
  await app.see('虚拟昵称')
  expect(app.text()).not.toContain('用户注册协议')
  await app.type('请输入', '小鹿老师')
  await app.type('请介绍自我', '跳了二十年舞。')
  // Meanwhile the member changes who can see the photos.
  const { profile } = getPerson(app.city, 13111)
  // Switches between 1 and 2 directly in the city, while the matchmaker's form still holds the old
  // value.
  profile.is_open_photo = Number(profile.is_open_photo) === 1 ? 2 : 1
  app.loseResponse('editMember&type=post')
  await app.tap('提交')
  expect(sent().action).toContain('id=13111')
  expect(sent().fields).not.toHaveProperty('dotype')
  // `is_open_photo` must be the member's new choice, not the one from when the form was opened.
  expect(JSON.parse(sent().fields.data)).toMatchObject({
    falsename: '小鹿老师',
    introduce: '跳了二十年舞。',
    is_open_photo: profile.is_open_photo,
  })
  await app.tap('确定')
  // The list shows whether the change was saved.
  await app.goBack()
  await app.see('小鹿老师')

  await app.tap('上传用户信息')
  await app.type('请输入姓名', '小雨')
  await app.tap('定位')
  await app.tap('明月小厨')
  await app.tap('确定')
  await app.tap('提交')
  // `dotype` goes along when the matchmaker adds a person; the edit above was sent without it.
  expect(sent().fields.dotype).toBe('1')
  await app.see('请上传封面图')
})

test('the university version of the dating form hides some fields but keeps their values', async () => {
  const app = await openApp(form, (city) => {
    datingSettings(city).university = 1
  })
  for (const text of ['年级', '专业', '社团', '交友目的']) await app.see(text)
  for (const text of ['工作职务', '经济基础', '择偶标准']) expect(app.text()).not.toContain(text)
  await app.tap('一起自习')
  await app.tap('提交')
  const [{ data }] = app.sent('&p=dating&do=editMember&type=post&id=13101&head_id=')
  // Work and income have no field in this version, but leaving them out of the submission could
  // erase them.
  expect(JSON.parse(data)).toMatchObject({ tags: [1], work: '平面设计师', income: '12000' })
})
