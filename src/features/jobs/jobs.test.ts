/*
 * Exercises the hiring pages from both sides, job seekers and employers, in a running app backed
 * by a demo city held in memory. A test opens a page with `openApp`, often changes the city's
 * jobs, resumes or clerks in the setup callback, and then acts through visible texts. Results are
 * checked in three places: the text on the page, the requests that the app sent, and the state of
 * the city afterwards. Each call of `openApp` gets its own city, so steps within a test depend on
 * their order, but tests don't depend on each other.
 */
import { expect, test } from 'vitest'
import { formatDate } from '../../../demo/city/calendar.ts'
import { clerks } from '../../../demo/city/staff.ts'
import { getJob, jobs } from '../../../demo/jobs/jobs.ts'
import { applications, findOwnResume, resumes } from '../../../demo/jobs/resumes.ts'
import { openApp } from '../../../test/app'

const pages = 'pages/subPages2/hirePlatform'
/**
 * In milliseconds, the unit that `app.pass` takes.
 */
const minute = 60_000
type App = Awaited<ReturnType<typeof openApp>>

/**
 * Opens the position field by its placeholder and taps the given names from industry down to
 * position. The resume takes several positions, so its caller ends with 确定; the job form takes
 * one, and its caller stops at the position's name.
 */
async function pickPosition(app: App, ...way: string[]) {
  await app.tap('请选择行业分类')
  for (const name of way) await app.tap(name)
}

// Applying without a complete resume leads to the resume form, so this test fills that form first
// and returns to the same job to apply.
test('a member creates a resume, applies for a job once, and sees each status of the application', async () => {
  const app = await openApp(`${pages}/recruitmentList/recruitmentList`)
  await app.tap('客栈夜班')
  await app.tap('我要应聘')
  await app.tap('确定')
  await app.see('请先完善简历信息！')
  await app.tap('确定')

  await app.type('请输入姓名', '林夏')
  await app.type('请输入联系电话', '13800001001')
  await app.tap('提 交')
  await app.see('请完善资料')
  // The form has a name and a phone number but lacks required fields, so nothing may reach the
  // server yet.
  expect(app.sent('&p=recruit&do=editResume&type=post')).toEqual([])
  await app.tap('请选择出生年月日')
  await app.tap('确认')
  await app.tap('请选择工作地区')
  await app.tap('确认')
  await app.type('请填写最低期盼薪资', '0')
  await app.type('请填写最高期盼薪资', '5000')
  await pickPosition(app, '住宿', '前台', '夜班值守', '前台接待', '确定')
  await app.choose('上传图片', 'face.png')

  // A new entry keeps what was typed when the form is closed. A school doesn't need a major.
  await app.tap('点击编辑教育经历')
  await app.tap('添加经历')
  await app.type('请填写学校名称', '青澜大学')
  await app.goBack()
  await app.tap('添加经历')
  expect(app.getFieldValue('请填写学校名称')).toBe('青澜大学')
  // The entry has a school but no period, so saving is refused. Once both times are confirmed the
  // same entry is saved, still without a major.
  await app.tap('保存')
  await app.see('请完善教育经历')
  for (const name of ['请选择就读时间', '确认', '请选毕业时间', '确认', '保存']) await app.tap(name)
  await app.see('青澜大学')

  // Editing another entry doesn't clear the new one.
  await app.tap('添加经历')
  // This second entry is never saved. It only has to survive as a draft while the saved entry is
  // opened, and must not appear in the submitted resume.
  await app.type('请填写学校名称', '海港中学')
  await app.goBack()
  await app.tap('编辑')
  expect(app.getFieldValue('请填写学校名称')).toBe('青澜大学')
  await app.goBack()
  await app.tap('添加经历')
  expect(app.getFieldValue('请填写学校名称')).toBe('海港中学')
  await app.goBack()
  // The first step back closes the entry, the second one leaves the list of schools for the resume
  // form.
  await app.goBack()
  await app.tap('提 交')
  await app.pass(2000)

  const { form } = findOwnResume({ city: app.city, member: app.city.members[0] })!
  // Arrays are compared by order and length: 夜班值守 was tapped before 前台接待, so 312 precedes 311, and
  // the unsaved 海港中学 would make the list of schools too long.
  expect(form).toMatchObject({ expect_position: ['312', '311'], educational_experience: [{ school: '青澜大学' }] })
  // The date picker was confirmed without a change, so this is its preset day. Midnight at UTC+8
  // is sent in seconds: 803145600, not the milliseconds that `Date.parse` returns.
  expect(form.birth_time).toBe(Date.parse('1995-06-15T00:00+08:00') / 1000)

  await app.tap('我要应聘')
  await app.tap('确定')
  await app.see('投递成功')
  await app.pass(2000)
  // A disabled button is what keeps the member from applying twice for this job.
  expect([...app.frame.contentDocument!.querySelectorAll('button:disabled')].map((one) => one.textContent)).toContain(
    '我要应聘',
  )
  await app.visit(`${pages}/deliverList/deliverList`)
  // The waits add up: the statuses are looked for after 0, 1 and 1 + 2 = 3 minutes. The list is
  // reloaded each time before the text is checked.
  for (const [ms, text] of [
    [0, '已投递'],
    [minute, '已查看'],
    [2 * minute, '邀请面试'],
  ] as const) {
    await app.pass(ms)
    await app.reload()
    await app.see(text)
  }
})

test('going back shows which jobs the member has applied for and which have ended', async () => {
  const app = await openApp(`${pages}/recruitmentDetails/recruitmentDetails?id=22017`, (city) => {
    // The member needs a resume of their own, otherwise applying would lead to the resume form as
    // in the test above.
    resumes(city)[0].mid = city.members[0].mid
    jobs(city).find(({ id }) => id === 22018)!.state = 'closed'
    // The number of people may be free text. The page has to show it with its unit instead of
    // expecting digits.
    jobs(city).find(({ id }) => id === 22017)!.form.people_number = '若干'
  })
  await app.see('若干人')
  for (const name of ['月牙湾酒店 已认证', '职位', '酒店前台', '我要应聘', '确定']) await app.tap(name)
  await app.see('投递成功')
  await app.pass(2000)
  // The job ends while its page is still open. Only fresh data on the way back can turn the
  // company's list empty, because its other job 22018 was closed from the start.
  jobs(app.city).find(({ id }) => id === 22017)!.state = 'closed'
  await app.goBack()
  await app.see('暂无数据')
  await app.goBack()
  await app.see('我要应聘')
  // `toEqual` demands exactly one disabled button, so the page underneath must have learned of the
  // application without disabling anything else.
  expect([...app.frame.contentDocument!.querySelectorAll('button:disabled')].map((one) => one.textContent)).toEqual([
    '我要应聘',
  ])
  await app.visit(`${pages}/deliverList/deliverList`)
  await app.see('招聘已结束')
})

test('a tap anywhere on a job or resume card opens it', async () => {
  for (const [address, text, name] of [
    ['recruitmentList/recruitmentList', '老港区', '渔舟海鲜排档'],
    ['curriculumVitae/curriculumVitae?id=22012&sid=2&pid=212', '未查看', '苏晚晴'],
    ['curriculumVitae/curriculumVitae?id=22012&sid=2&pid=212', '无换岗意向', '苏晚晴'],
  ]) {
    const app = await openApp(`${pages}/${address}`)
    await app.see(name)
    const page = app.frame.contentDocument!
    // Looks for the text in a card's plain elements, not in its button, because the tap has to
    // work where other content is drawn.
    const written = [...page.querySelectorAll('article span, article p')].find((one) => one.textContent.includes(text))!
    const { left, top, width, height } = written.getBoundingClientRect()
    // Takes the topmost element at the centre of the text: with left 20 and width 100, x is 70. It
    // has to belong to the button that carries the card's name, so content lying over the button
    // without letting taps through fails the test.
    const touched = page.elementFromPoint(left + width / 2, top + height / 2)
    expect(touched?.closest('button')?.textContent).toContain(name)
  }
})

test('a member who has posted a job can filter candidates and invite them', async () => {
  const app = await openApp(`${pages}/recruitmentList/recruitmentList`, (city) => {
    // Gives a job that belongs to no store to member 1001, the signed-in one, who thereby becomes
    // a private employer and can invite people.
    jobs(city).find(({ store }) => !store)!.member = 1001
  })
  await app.tap('人才')
  await app.see('阿茉')
  // The salary filter must remove 阿茉 and keep 夏知, who is invited next.
  for (const name of ['更多', '1.2万以上', '确定']) await app.tap(name)
  expect(app.text()).not.toContain('阿茉')
  for (const name of ['夏知', '邀请面试']) await app.tap(name)
  await app.see('面试时间')
})

test('the interview form keeps its time and address for the next applicant', async () => {
  const app = await openApp(`${pages}/curriculumVitae/curriculumVitae?id=22012&sid=2&pid=212`)
  await app.tap('邀请面试', '未查看')
  for (const name of ['请选择面试时间', '确认']) await app.tap(name)
  await app.type('请输入面试地址', '二楼茶室')
  await app.tap('确定')
  // The second applicant is picked by the status 已查看. Nothing is typed before confirming, so the
  // time and address can only come from the first invitation.
  await app.tap('邀请面试', '已查看')
  await app.tap('确定')
  const [first, second] = app.sent('&p=recruit&do=inviteAnInterview')
  // Every field must match the first request except the resume. The anchors make the comparison
  // exact: if the first id is 5, then 5 is refused but 15 passes.
  expect(second).toEqual({ ...first, resume_id: expect.not.stringMatching(`^${first.resume_id}$`) })
})

test('the selected industry stays selected when the page reloads after midnight', async () => {
  const app = await openApp(`${pages}/workClassList/workClassList`, (city) => {
    // Ten seconds before midnight at UTC+8, so the 20 seconds that pass below reach into the next
    // day.
    city.now = () => Date.parse(`${formatDate(Date.now())}T23:59:50+08:00`)
  })
  for (const name of ['住宿', '客房']) await app.tap(name)
  const asked = app.sent('&p=recruit&do=homeList')
  await app.pass(20_000)
  await app.leaveAndReturn()
  await app.see('客房')
  // One request on opening and one on returning prove that the industries were really loaded
  // again. Without this check the test could pass on a page that never reloaded.
  expect(app.requests.filter(({ action }) => action.includes('industryList&type=1'))).toHaveLength(2)
  expect(app.sent('&p=recruit&do=homeList').at(-1)).toEqual(asked.at(-1))
})

test('the job category in a link is selected even if the categories load only after a retry', async () => {
  // The key has to equal the request that `loadPositions` builds: below an industry of level 1 it
  // asks for type 1 + 1 = 2, with the industry as `pid`.
  const action = '&p=recruit&do=industryList&type=2&pid=2'
  const app = await openApp(`${pages}/workClassList/workClassList?pid=2&id=22`, ({ replies }) => {
    replies.set(action, () => Promise.reject(new TypeError('offline')))
  })
  // Removing the prepared reply lets the city answer normally, so the next attempt succeeds.
  app.city.replies.delete(action)
  await app.pass(1000)
  await app.see('花艺')
  const chosen = [...app.frame.contentDocument!.querySelectorAll<HTMLElement>('[role=tab][aria-selected=true]')]
  // Both levels are selected, the industry 2 and the category 22 from the address.
  expect(chosen.map((tab) => tab.innerText)).toEqual(['零售', '花艺'])
  expect(app.sent('&p=recruit&do=homeList').at(-1)).toMatchObject({ industry_pid: '2', industry_id: '22' })
})

test('a link to a deleted job category shows all jobs of its industry', async () => {
  const action = '&p=recruit&do=industryList&type=2&pid=2'
  // Set when the app requests the categories. Until the test calls it, that request stays open,
  // which makes the loading state observable.
  let arrive!: (reply: Response) => void
  const app = await openApp(`${pages}/workClassList/workClassList?pid=2&id=99`, ({ replies }) => {
    replies.set(action, () => new Promise((done) => (arrive = done)))
  })
  await app.see('正在加载')
  // While the categories are pending it isn't known whether 99 exists, so the page may not claim
  // yet that there is nothing.
  expect(app.text()).not.toContain('暂无')
  arrive(Response.json({ errno: 0, data: [] }))
  await app.see('元')
  // Category 99 isn't in the empty reply, so the request falls back to 0 within industry 2.
  expect(app.sent('&p=recruit&do=homeList').at(-1)).toMatchObject({ industry_pid: '2', industry_id: '0' })

  const empty = await openApp(`${pages}/workClassList/workClassList?id=99`, ({ replies }) => {
    replies.set('&p=recruit&do=industryList&type=1', () => Response.json({ errno: 0, data: [] }))
  })
  await empty.see('暂无数据')

  // A refusal differs from an empty list: the categories remain unknown, and the page shows no
  // data instead of falling back to the whole industry.
  const refused = await openApp(`${pages}/workClassList/workClassList?pid=2&id=99`, ({ replies }) => {
    replies.set(action, () => Response.json({ errno: 1 }))
  })
  await refused.see('暂无数据')
})

test('a merchant sees the jobs of all their stores, and can invite candidates for them', async () => {
  // Store 3 is the selected one, yet without `sid` in the address the page covers all stores of
  // the merchant.
  const storage = { checkStoreid: 3 }
  const app = await openApp(`${pages}/recruitmentEnter/recruitmentEnter`, () => {}, { storage })
  await app.see('后厨点心')
  await app.tap('半亩书店')
  expect(app.text()).not.toContain('后厨点心')
  // The list is narrowed to 半亩书店 at this point, but the choice of jobs for the interview still
  // includes the other store's 后厨点心.
  for (const name of ['人才', '夏知', '邀请面试', '请选择面试职位']) await app.tap(name)
  await app.see('后厨点心')
})

test("a clerk without permission to manage a store's jobs doesn't see them", async () => {
  const app = await openApp(`${pages}/recruitmentEnter/recruitmentEnter`, (city) => {
    for (const clerk of clerks(city)) clerk.role = 2
  })
  // Waits for the merchant's own store first. Otherwise the absence of 小满茶事 could be due to a page
  // that hasn't loaded.
  await app.see('半亩书店')
  expect(app.text()).not.toContain('小满茶事')
})

test('a store posts a job, pays for it and invites an applicant to an interview', async () => {
  const app = await openApp(`${pages}/recruitmentEnter/recruitmentEnter?sid=3`)
  await app.see('后厨点心')
  // With `sid` the store is the employer, so `release_mid` is empty. Only first pages are
  // compared, because more pages may have been requested, and exactly one first page is allowed.
  expect(app.sent('&p=recruit&do=homeList').filter(({ page }) => page === '1')).toMatchObject([
    { release_sid: '3', release_mid: '', recruitment_type: '2', is_private: '1', sort: '1' },
  ])
  await app.tap('招聘发布')
  await app.tap('提 交')
  await app.see('请填写职位名称')
  await app.type('请输入职位名称', '暑期茶艺师')
  await pickPosition(app, '餐饮', '前厅', '茶艺师')
  await app.tap('包吃')
  for (const [name, text] of Object.entries({
    请输入联系人姓名: '小满',
    请输入联系电话: '13800001003',
    请输入详细地址: '望湖路 63 号',
    最低年龄: '18',
    最高年龄: '40',
    请输入招聘人数: '2',
    请填写职位描述: '七月和八月，每天六小时。',
  }))
    await app.type(name, text)
  await app.tap('提 交')
  await app.see('请选择所在城市')
  await app.tap('请选择工作地区')
  await app.tap('确认')
  await app.tap('提 交')
  await app.see('确认支付')
  // The job travels as JSON text in the field `data`. The address ends in an empty `id` because
  // the job is new.
  const sent = JSON.parse(app.sent('&p=recruit&do=editRecruit&type=post&sid=3&id=')[0].data)
  expect(sent).toMatchObject({
    recruitment_type: 2,
    position_id: '122',
    welfare: ['1'],
    full_type: 1,
    work_lat: '30.2741',
  })
  // `toMatchObject` ignores extra fields, so the absence of the part-time salary in a full-time
  // job needs its own check.
  expect(Object.keys(sent)).not.toContain('part_salary')

  // Going back opens the employer's jobs, where the new job is unpaid.
  await app.goBack()
  await app.see('待付款')
  const job = jobs(app.city)[0]
  await app.tap('更多操作', '暑期茶艺师')
  await app.tap('去付款')
  for (const name of ['确认支付', '支付']) await app.tap(name)
  await app.see('支付成功!')
  expect(job.state).toBe('checking')
  // By then the paid job has passed the check and has an applicant whom the store can invite.
  await app.pass(4 * minute)
  await app.visit(`${pages}/recruitmentEnter/recruitmentEnter?sid=3`)
  await app.tap('更多操作', '暑期茶艺师')
  await app.tap('简历列表')

  await app.tap('邀请面试')
  await app.tap('确定')
  await app.see('请选择面试时间')
  await app.tap('请选择面试时间')
  await app.tap('确认')
  await app.type('请输入面试地址', '二楼茶室')
  await app.pass(0)
  await app.tap('确定')
  // A single request shows that the first attempt, made without a time, was stopped in the form.
  expect(app.sent('&p=recruit&do=inviteAnInterview')).toMatchObject([
    { recruit_id: String(job.id), interview_area: '二楼茶室' },
  ])
})

test.each([
  ['addResume/addResume', '&p=recruit&do=editResume&type=post', 'show_avatar'],
  ['postRecruitment/postRecruitment?id=22030', '&p=recruit&do=editRecruit&type=post&sid=&id=22030', 'show_position_id'],
])('the form %s sends back unknown fields, and replaces an education of 0', async (form, save, told) => {
  // A text, a zero and a null: the form has to return values that it doesn't know even if they are
  // falsy.
  const unknown = { source: 'fair', level: 0, remark: null }
  const app = await openApp(`${pages}/${form}`, (city) => {
    const [resume] = resumes(city)
    const job = jobs(city).find(({ id }) => id === 22030)!
    // Both the resume and the job are prepared, because the same setup serves both rows.
    resume.mid = job.member = 1001
    Object.assign(resume.form, unknown, { education_label_id: '0' })
    Object.assign(job.form, unknown, { education_label_id: '0' })
  })
  await app.tap('提 交')
  const [{ data }] = app.sent(save)
  expect(JSON.parse(data)).toMatchObject({ ...unknown, education_label_id: '1' })
  // The server adds `show_` fields for display only; they must not come back when saving.
  expect(JSON.parse(data)).not.toHaveProperty(told)
})

test("a job without a location gets the city's position, even on the first launch", async () => {
  const app = await openApp(
    `${pages}/postRecruitment/postRecruitment?id=22030`,
    (city) => {
      const job = jobs(city).find(({ id }) => id === 22030)!
      job.member = 1001
      // Empty coordinates in the job and no stored `agencyData` leave the city's own position as
      // the source for the latitude.
      Object.assign(job.form, { work_lat: '', work_lng: '' })
    },
    { storage: { agencyData: null } },
  )
  await app.tap('提 交')
  const [{ data }] = app.sent('&p=recruit&do=editRecruit&type=post&sid=&id=22030')
  expect(JSON.parse(data)).toMatchObject({ work_lat: '30.2741' })
})

test('saving a job keeps the fields that a colleague has changed meanwhile', async () => {
  const app = await openApp(`${pages}/postRecruitment/postRecruitment?id=22002&sid=3`)
  await app.type('请输入职位名称', '点心师傅')
  for (const name of ['面点师', '帮厨']) await app.tap(name)
  // Salary and address change only on the colleague's side and the title only in the form, so all
  // of them are kept. The position changes on both sides, so the form asks for it again instead of
  // overwriting 111.
  const changed = { full_salary_max: '9500', work_address: '望湖路 65 号' }
  Object.assign(getJob(app.city, 22002).form, changed, { position_id: '111' })
  await app.tap('提 交')
  await app.see('请选择具体行业')
  for (const name of ['帮厨、中餐厨师', '帮厨', '提 交']) await app.tap(name)
  await app.see('发布成功')
  const saved = { ...changed, title: '点心师傅', position_id: '113' }
  expect(getJob(app.city, 22002).form).toMatchObject(saved)
})

test('guests are asked to sign in before they post a job', async () => {
  const app = await openApp(`${pages}/postRecruitment/postRecruitment`, undefined, { guest: true })
  await app.see('微信登陆')
  expect(app.readStorage('currentPage').route).toBe(`${pages}/postRecruitment/postRecruitment`)
})

test('a merchant can delete applicants, but not recommended candidates', async () => {
  const app = await openApp(`${pages}/curriculumVitae/curriculumVitae?id=22012&sid=2&pid=212`)
  await app.tap('面试完成')
  await app.see('面试已完成')
  await app.tap('删除', '苏晚晴')
  await app.see('确认删除苏晚晴的求职简历?')
  // The city carries out the deletion but its reply is lost. The page still has to drop the
  // applicant, and the three applications left in the city confirm that the deletion happened.
  app.loseResponse('deleteSubmit')
  await app.tap('确定')
  expect(app.text()).not.toContain('苏晚晴')
  expect(
    applications(app.city)
      .filter(({ job }) => job === 22012)
      .map(({ state }) => state),
  ).toEqual([1, 3, 3])
  await app.tap('推荐简历')
  // The same person may still be recommended after her application is gone, but there is no
  // application to delete here.
  await app.see('苏晚晴')
  expect(app.text()).not.toContain('删除')
  await app.tap('唐果')
  await app.tap('在线聊天')
  await app.see('发简历')
  expect(app.sent('&p=im&do=get')[0]).toMatchObject({ type: '2', id: '2', other_party_id: '1008' })
})

test("filters from the page's address apply until the user confirms other filters", async () => {
  const app = await openApp(`${pages}/recruitmentList/recruitmentList?job_type=2`)
  await app.see('30元/时')
  const asked = () => app.sent('&p=recruit&do=homeList').at(-1)!
  // The filter from the address has to be part of the very first request; loading unfiltered first
  // and then again would give two.
  expect(app.sent('&p=recruit&do=homeList')).toHaveLength(1)
  expect(asked()).toMatchObject({ job_type: '2', recruitment_type: '' })
  await app.tap('更多')
  for (const name of ['清除', '企业招聘', '确定']) await app.tap(name)
  expect(asked()).toMatchObject({ recruitment_type: '2', page: '1' })
  // A position far beyond the end scrolls to the bottom, which loads the next page. It must use
  // the confirmed filters, without `job_type` from the address.
  app.frame.contentDocument!.querySelector('.page-body')!.scrollTo(0, 1e6)
  await app.see('后厨点心')
  expect(asked()).toMatchObject({ recruitment_type: '2', page: '2' })
  expect(asked()).not.toHaveProperty('job_type')
  await app.tap('更多')
  // Confirming an empty panel removes the user's filters, and the one from the address applies
  // again.
  for (const name of ['清除', '确定']) await app.tap(name)
  expect(asked()).toMatchObject({ job_type: '2', page: '1' })
})

test('only submitted searches enter the history and apply to later pages', async () => {
  const app = await openApp(`${pages}/serchWork/serchWork`, undefined, { storage: { workSeachList: ['店', '茶'] } })
  // Tapping a word in the history only fills the field; no search is sent until the form is
  // submitted.
  await app.tap('茶')
  expect(app.requests.filter(({ action }) => action.includes('homeList'))).toEqual([])
  const form = app.frame.contentDocument!.querySelector('form')!
  form.requestSubmit()
  await app.see('周末茶艺师，可学徒')
  // A repeated word moves to the front instead of appearing twice.
  expect(app.readStorage('workSeachList')).toEqual(['茶', '店'])
  // A blank search is valid and lists all jobs with an empty title, but it doesn't enter the
  // history.
  await app.type('请搜索职位关键词', ' ')
  form.requestSubmit()
  await app.see('海鲜炒锅')
  // Typed but not submitted, so page 2 still belongs to the blank search. Sending the new word
  // here would mix the results of two searches.
  await app.type('请搜索职位关键词', '没有搜过')
  app.frame.contentDocument!.querySelector('.page-body')!.scrollTo(0, 1e6)
  await app.see('后厨点心')
  expect(app.sent('&p=recruit&do=homeList').at(-1)).toMatchObject({ page: '2', title: '' })
  expect(app.readStorage('workSeachList')).toEqual(['茶', '店'])
})
