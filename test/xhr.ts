/** An XMLHttpRequest, as far as uploads need it, that asks a `fetch`: so that they meet the same server as all requests. */
export const xhrOver = (ask: typeof fetch) =>
  class {
    upload = {}
    status = 0
    responseText = ''
    onload = () => {}
    onerror = () => {}
    private address = ''

    open(_: string, address: string) {
      this.address = address
    }
    async send(body: FormData) {
      try {
        const reply = await ask(this.address, { method: 'POST', body })
        Object.assign(this, { status: reply.status, responseText: await reply.text() })
        this.onload()
      } catch {
        this.onerror()
      }
    }
    abort() {}
  } as unknown as typeof XMLHttpRequest
