import type { PageList, PageQuery } from '@/config/service'
import { shallowReactive } from 'vue'
import { useStore } from '@/store'
import { isPartOfBackgroundWork } from '@/utils/backgroundWork'
import { getHistoryStateValue, setHistoryStateValue } from '@/utils/historyState'
import { Lifetime } from '@/utils/lifetime'
import { showRequestError } from '@/utils/request'
import { updateDisplayedData } from './updateDisplayedData'
import { loadingFailedMessage, useAutoReload } from './useAutoReload'
import { useLifetime } from './useLifetime'

/**
 * A list that the service sends page by page. `listName` is shown in error messages:
 *
 *     const classes = usePagedList('班级列表', async query => (await teacher.getClassLists(query)).lists, 8)
 *     void classes.load()
 *
 *     <Pagination :page="classes.page" :total="classes.total" :limit="classes.limit" @pagination="classes.load($event.page)" />
 *
 * `page` changes only when the rows of the new page have arrived. If `load` is called several times, only the latest
 * call counts. If the requested page no longer exists, the last page is loaded. The page number is stored in the
 * history state, so that the same page opens when the user comes back.
 */
export function usePagedList<Row>(listName: string, fetchPage: (query: PageQuery) => Promise<PageList<Row>>, rowsPerPage: number) {
  const store = useStore()
  const life = useLifetime()
  let latestLoad = new Lifetime(life)
  const { startLoading, hasLoadingFailed } = useAutoReload(load, load)

  const list = shallowReactive({
    page: Number(getHistoryStateValue(listName)) || 1,
    limit: rowsPerPage,
    /** Number of rows on all pages. */
    total: 0,
    pageCount: 1,
    rows: [] as Row[],
    /** True if the service has no rows for this list. False while this isn't known yet. */
    isEmpty: false,
    load: startLoading,
    fetchRows,
    loadFirstPage,
    getEmptyMessage,
  })

  /**
   * Returns the text to show instead of rows: an error message, or `emptyMessage` if the list is empty. Undefined if
   * there are rows, or while this isn't known yet.
   */
  function getEmptyMessage(emptyMessage?: string): string | undefined {
    if (list.rows.length)
      return undefined
    if (hasLoadingFailed.value)
      return loadingFailedMessage
    return list.isEmpty ? emptyMessage : undefined
  }

  /** Reloads a page and returns its rows, to check whether a change was made. Throws an error if loading fails. */
  async function fetchRows(page?: number): Promise<Row[]> {
    if (!await list.load(page))
      throw new Error(listName)
    return list.rows
  }

  /** Removes the displayed rows and loads the first page. Call this after the user has changed a filter. */
  function loadFirstPage(): Promise<boolean> {
    Object.assign(list, { rows: [], isEmpty: false })
    return list.load(1)
  }

  /**
   * Loads and displays a page, or the last page if the requested one no longer exists. Returns whether this has
   * succeeded. In the background, it shows no loading overlay and no error message.
   */
  async function load(requestedPage: number = list.page): Promise<boolean> {
    const isInBackground = isPartOfBackgroundWork()
    latestLoad.end()
    const currentLoad = latestLoad = new Lifetime(life)
    if (!isInBackground)
      currentLoad.onEnd(store.showLoadingOverlay())
    try {
      let page = requestedPage
      let reply = await fetchPage({ page, limit: rowsPerPage })
      while (!currentLoad.hasEnded && page > countPages(reply)) {
        page = countPages(reply)
        reply = await fetchPage({ page, limit: rowsPerPage })
      }
      if (currentLoad.hasEnded)
        return false
      displayPage(page, reply, isInBackground)
      return true
    }
    catch (error) {
      if (!isInBackground && !currentLoad.hasEnded)
        showRequestError(error, `获取${listName}失败，请稍后再试！`)
      return false
    }
    finally {
      currentLoad.end()
    }
  }

  function displayPage(page: number, reply: PageList<Row>, isInBackground: boolean) {
    const { data: rows, total } = reply
    updateDisplayedData(() => Object.assign(list, { page, total, pageCount: countPages(reply), rows, isEmpty: !total }), isInBackground)
    setHistoryStateValue(listName, page)
  }

  return list
}

/** Returns the number of pages of a list. An empty list has one page, too. */
function countPages({ total, per_page }: PageList<unknown>): number {
  return Math.ceil(total / per_page) || 1
}
