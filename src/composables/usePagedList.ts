import type { PageList, PageQuery } from '@/config/service'
import { nextTick, shallowReactive } from 'vue'
import { useStore } from '@/store'
import { keep, kept } from '@/utils/kept'
import { Lifetime } from '@/utils/lifetime'
import { tellFailure } from '@/utils/request'
import { noteChanges } from '@/utils/taps'
import { isUnasked } from '@/utils/unasked'
import { useLifetime } from './useLifetime'
import { notRead, useLoad } from './useLoad'

/**
 * A list that the service gives page by page. `subject` names it in the message when it doesn't come:
 *
 *     const classes = usePagedList('班级列表', async at => (await teacher.getClassLists(at)).lists, 8)
 *     void classes.load()
 *
 *     <Pagination :page="classes.page" :total="classes.total" :limit="classes.limit" @pagination="classes.load($event.page)" />
 *
 * The page is always that of the rows on show: it moves once they have come. Only the latest load counts, so one may
 * be asked for at any time. A list that has grown shorter ends on its last page. The page is kept with the entry in
 * the history, so whoever comes back finds it again.
 */
export function usePagedList<Row>(subject: string, fetch: (at: PageQuery) => Promise<PageList<Row>>, limit: number) {
  const store = useStore()
  const life = useLifetime()
  let loading = new Lifetime(life)
  const { ask, missing } = useLoad(load, readAgain)

  const list = shallowReactive({
    page: Number(kept(subject)) || 1,
    limit,
    /** Rows of all pages. */
    total: 0,
    pages: 1,
    rows: [] as Row[],
    /** There is nothing to list, as the service says. */
    none: false,
    load: ask,
    look,
    renew,
    /** What stands in the place of rows: that they couldn't be read, or the words for where there are none. Nothing until that is known. */
    empty: (words?: string) => list.rows.length ? undefined : missing.value ? notRead : list.none ? words : undefined,
  })

  /** Gives the rows of a page as they are now, to see what became of a change. Fails when they don't come. */
  async function look(page?: number): Promise<Row[]> {
    if (!await list.load(page))
      throw new Error(subject)
    return list.rows
  }

  /** Something else is asked for, and the rows on show don't answer it. */
  function renew(): Promise<boolean> {
    Object.assign(list, { rows: [], none: false })
    return list.load(1)
  }

  function load(page: number = list.page): Promise<boolean> {
    return read(page, isUnasked() ? undefined : store.cover)
  }

  function readAgain(): Promise<boolean> {
    return read(list.page)
  }

  /** Gives whether these rows are on show now. Without a cover nobody waits for them, or hears of a failure. */
  async function read(page: number, cover?: () => () => void): Promise<boolean> {
    loading.end()
    const mine = loading = new Lifetime(life)
    if (cover)
      mine.own(cover())
    try {
      for (let wanted = page; ;) {
        const { data, total, per_page } = await fetch({ page: wanted, limit })
        if (mine.ended)
          return false
        const pages = Math.ceil(total / per_page) || 1
        if (wanted <= pages) {
          const settle = cover ? undefined : noteChanges()
          Object.assign(list, { page: wanted, total, pages, rows: data, none: !total })
          // Whoever taps just now means what was there.
          if (settle)
            void nextTick(settle)
          keep(subject, wanted)
          return true
        }
        wanted = pages
      }
    }
    catch (error) {
      if (cover && !mine.ended)
        tellFailure(error, `获取${subject}失败，请稍后再试！`)
      return false
    }
    finally {
      mine.end()
    }
  }

  return list
}
