package app.nomra.device

import android.content.Context
import android.content.SharedPreferences
import android.database.DatabaseUtils
import android.database.sqlite.SQLiteDatabase
import android.system.Os
import java.util.TimeZone

private const val KEY = "recordTimeZone"
private const val HALF_A_YEAR = 182 * 86_400

/** The zone in which the app counts its days; null where that is the phone's. */
object RecordClock {
  private fun store(context: Context): SharedPreferences =
    context.getSharedPreferences("nomra.clock", Context.MODE_PRIVATE)

  fun zone(context: Context): String? = store(context).getString(KEY, null)

  /** Counts from the next start. */
  fun keep(context: Context, zone: String?) {
    check(store(context).edit().putString(KEY, zone).commit()) { "The time zone could not be kept" }
  }

  /** The app's engine looks at its zone as it is made, so this comes before. */
  fun start(context: Context) {
    val id = zone(context) ?: return
    val zone = TimeZone.getTimeZone(id)
    // An unknown one is answered with another.
    if (zone.id != id) return
    Os.setenv("TZ", id, true)
    if (!shows(zone)) Os.unsetenv("TZ")
  }

  /**
   * Whether the clock now has the zone's time, in summer as in winter; it has UTC where the phone hides
   * its zones from the app. Java has a clock of its own, but SQLite asks the same one as the engine.
   */
  private fun shows(zone: TimeZone): Boolean = SQLiteDatabase.create(null).use { database ->
    val now = System.currentTimeMillis() / 1000
    listOf(now, now + HALF_A_YEAR).all { time ->
      val offset = "SELECT strftime('%s', $time, 'unixepoch', 'localtime') - $time"
      DatabaseUtils.longForQuery(database, offset, null) == zone.getOffset(time * 1000) / 1000L
    }
  }
}
