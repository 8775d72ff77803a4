package com.kelvaro.app;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.content.pm.PackageManager;
import android.content.pm.Signature;
import android.net.Uri;
import androidx.activity.result.ActivityResult;
import androidx.core.content.FileProvider;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.ActivityCallback;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.io.IOException;
import java.util.Arrays;
import java.util.HashSet;
import java.util.Set;

/** Brings a newer package of the app. The page knows it by src/platform/androidInstaller.ts. */
@SuppressWarnings("deprecation")
@CapacitorPlugin(name = "Installer")
public class InstallerPlugin extends Plugin {

    private static final String PACKAGE = "application/vnd.android.package-archive";

    /** Its successor tells nothing of a file on Android 9 */
    private static final int CERTIFICATES = PackageManager.GET_SIGNATURES;

    private File folder;
    private PackageDownload running;

    @Override
    public void load() {
        folder = new File(getContext().getFilesDir(), "updates");
        File[] left = folder.listFiles();
        if (left == null) return;
        long installed = runningApp().lastUpdateTime;
        for (File file : left) {
            // what has been installed since, and what never arrived whole
            if (file.lastModified() < installed || !file.getName().endsWith(".apk")) file.delete();
        }
    }

    /** One at a time: a new one ends the last. */
    @PluginMethod
    public void download(PluginCall call) {
        cancel();
        PackageDownload download = new PackageDownload(folder);
        running = download;
        String address = call.getString("url", "");
        // the calls of all plugins wait for the thread that this one came on
        new Thread(() -> {
            try {
                File file = download.fetch(address, (percent) -> notifyListeners("progress", new JSObject().put("percent", percent)));
                call.resolve(new JSObject().put("path", file.getPath()));
            } catch (IOException error) {
                call.reject(error.getMessage(), error);
            }
        }).start();
    }

    @PluginMethod
    public void cancel(PluginCall call) {
        cancel();
        call.resolve();
    }

    private void cancel() {
        if (running != null) running.cancel();
        running = null;
    }

    /** Settles when the phone's installer has gone from the screen, where it tells its user how it went. */
    @PluginMethod
    public void install(PluginCall call) {
        File file = new File(folder, new File(call.getString("path", "")).getName());
        if (!isOwn(file)) {
            file.delete();
            call.resolve(new JSObject().put("own", false));
            return;
        }
        Uri address = FileProvider.getUriForFile(getContext(), getContext().getPackageName() + ".fileprovider", file);
        Intent intent = new Intent(Intent.ACTION_VIEW)
            .setDataAndType(address, PACKAGE)
            .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
        try {
            startActivityForResult(call, intent, "onInstallerClosed");
        } catch (ActivityNotFoundException error) {
            call.reject(error.getMessage(), error);
        }
    }

    @ActivityCallback
    private void onInstallerClosed(PluginCall call, ActivityResult result) {
        if (call != null) call.resolve(new JSObject().put("own", true));
    }

    /** The system compares only packages of one name: it would install a foreign app beside this one. */
    private boolean isOwn(File file) {
        PackageInfo found = getContext().getPackageManager().getPackageArchiveInfo(file.getPath(), CERTIFICATES);
        PackageInfo app = runningApp();
        // a damaged file has no name, one that nobody signed no certificate
        return found != null && app.packageName.equals(found.packageName) && signersOf(app).equals(signersOf(found));
    }

    private static Set<Signature> signersOf(PackageInfo app) {
        return app.signatures == null ? Set.of() : new HashSet<>(Arrays.asList(app.signatures));
    }

    private PackageInfo runningApp() {
        try {
            return getContext().getPackageManager().getPackageInfo(getContext().getPackageName(), CERTIFICATES);
        } catch (PackageManager.NameNotFoundException error) {
            throw new IllegalStateException(error);
        }
    }
}
